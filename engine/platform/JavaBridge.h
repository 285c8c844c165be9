#pragma once

#include <functional>
#include <string>
#include <variant>
#include <vector>

// Static methods of the app's Java classes, by class, name and signature, looked up on every call.
// On a desk they are functions registered here; with a Java VM they are the app's own. What is
// missing answers false, 0, "" or nothing.
namespace engine::java {

using Argument = std::variant<bool, double, std::string>;
using Result = std::variant<std::monostate, bool, int, std::string>;

// `className` with slashes, `signature` as the VM writes it: "(Ljava/lang/String;Z)V".
Result call(const std::string& className, const std::string& method, const std::string& signature,
            const std::vector<Argument>& arguments = {});
bool callBool(const std::string& className, const std::string& method,
              const std::vector<Argument>& arguments = {});
int callInt(const std::string& className, const std::string& method,
            const std::vector<Argument>& arguments = {});
std::string callText(const std::string& className, const std::string& method,
                     const std::vector<Argument>& arguments = {});
void callVoid(const std::string& className, const std::string& method,
              const std::vector<Argument>& arguments = {});

// A stand-in for one method.
using Method = std::function<Result(const std::vector<Argument>& arguments)>;
void provide(const std::string& className, const std::string& method, const std::string& signature,
             Method stand_in);
void withdraw(const std::string& className);

// The VM that loaded the library, as a JavaVM*; null on a desk. With one, calls go to the app's own
// classes. `anyClass` is one of them: its loader finds the others from every thread. Call it from a
// thread on which Java code is running.
void setVirtualMachine(void* vm, const std::string& anyClass = "");
void* virtualMachine();

}  // namespace engine::java
