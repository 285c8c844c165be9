/*
 * Declares the functions that take in replies needing more than a table's own operation. They
 * share the signature of Reader::read in CallRow.h, so a row can hold any of them as a plain
 * function pointer; a change to one signature means changing that field and the others too.
 */
#pragma once

#include "net/HttpCall.h"

// What becomes of replies that no table takes as they are. The result replaces the reply's code
// when it is not 0.
namespace GameServer {

int readVersion(HttpCall& call, const JsonValue& reply);
int readSession(HttpCall& call, const JsonValue& reply);
int readLogin(HttpCall& call, const JsonValue& reply);
int readWebToken(HttpCall& call, const JsonValue& reply);
// The result can be a login's state, not just success or failure.
int readLogins(HttpCall& call, const JsonValue& reply);
int readSwap(HttpCall& call, const JsonValue& reply);
// Returns the user's state, 0 if the list names none.
int readSuspension(HttpCall& call, const JsonValue& reply);
int readPlay(HttpCall& call, const JsonValue& reply);
int readPlayContent(HttpCall& call, const JsonValue& reply);
int readPlayZone(HttpCall& call, const JsonValue& reply);
int readSections(HttpCall& call, const JsonValue& reply);
int readZones(HttpCall& call, const JsonValue& reply);
int readWeapon(HttpCall& call, const JsonValue& reply);
int readArtifact(HttpCall& call, const JsonValue& reply);
int readReceipt(HttpCall& call, const JsonValue& reply);
int readLetter(HttpCall& call, const JsonValue& reply);
int readNotices(HttpCall& call, const JsonValue& reply);
int readFormations(HttpCall& call, const JsonValue& reply);
int readDoubledPay(HttpCall& call, const JsonValue& reply);
int readQuestReward(HttpCall& call, const JsonValue& reply);

}  // namespace GameServer
