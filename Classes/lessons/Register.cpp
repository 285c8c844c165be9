/*
 * Has play_parts make a new TutorialObject for its node name, ignoring any arguments.
 */
#include "lessons/Register.h"

#include "app/Names.h"
#include "lessons/TutorialObject.h"
#include "ui/PlayParts.h"

void registerLessons() {
    play_parts::addNode(node_name::kTutorialObject,
                        [](auto&&...) { return TutorialObject::create(); });
}
