/*
 * Counts the users of each sheet and single image by name, so that the first add loads a picture
 * and the last remove drops it from the engine's frame and texture caches. The common list is
 * loaded through the same add methods, so its pictures have one user more and stay when a screen
 * lets go of its own. The remaining methods turn numeric codes into picture paths or put pictures
 * on widgets, and leave the counts alone.
 */
#include "app/AtlasManager.h"

#include <algorithm>

#include "app/Ids.h"
#include "app/LanguageManager.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Textures.h"
#include "engine/files/Files.h"
#include "engine/ui/Widgets.h"

namespace {

constexpr char kBlank[] = "res/dev/ui/common/base/img/img_blank.png";

// The pictures of a button style: normal, pressed, disabled. An empty one is the same as normal.
struct ButtonStyle {
    int style;
    char folder;
    const char* normal;
    const char* pressed = "";
    const char* disabled = "";
};

// Searched by style number, and the first match wins, so a number may stand here only once. Style
// 301 names just a normal picture and so shows img_btn_gray_01 in all three states.
constexpr ButtonStyle kButtonStyles[] = {
    {101, 'A', "img_btn_yellow_01", "img_btn_yellow_03", "img_btn_gray_01"},
    {102, 'A', "img_btn_big_yellow_01", "img_btn_big_yellow_03", "img_btn_big_gray_01"},
    {103, 'A', "img_btn_small_yellow_01", "img_btn_small_yellow_03", "img_btn_small_gray_01"},
    {104, 'A', "img_btn_toggle_yellow_01", "img_btn_toggle_yellow_02", "img_btn_toggle_gray_01"},
    {105, 'A', "img_btn_toggle_yellow_02", "img_btn_toggle_yellow_02", "img_btn_toggle_gray_01"},
    {201, 'A', "img_btn_green_01", "img_btn_green_03", "img_btn_gray_01"},
    {202, 'A', "img_btn_big_green_01", "img_btn_big_green_03", "img_btn_big_gray_01"},
    {203, 'A', "img_btn_small_green_01", "img_btn_small_green_03", "img_btn_gray_01"},
    {204, 'A', "img_btn_toggle_green_01", "img_btn_toggle_green_02", "img_btn_toggle_gray_01"},
    {205, 'A', "img_btn_toggle_green_02", "img_btn_toggle_green_02", "img_btn_toggle_gray_01"},
    {301, 'A', "img_btn_gray_01"},
    {302, 'A', "img_btn_big_gray_01"},
    {303, 'A', "img_btn_small_gray_01"},
    {304, 'A', "img_btn_toggle_gray_01"},
    {401, 'A', "img_btn_bigest_green_01", "img_btn_bigest_green_01", "img_btn_bigest_gray_01"},
    {402, 'A', "img_btn_bigest_brown_01", "img_btn_bigest_brown_01", "img_btn_bigest_gray_01"},
    {501, 'A', "img_btn_evolve_01", "img_btn_evolve_02", "img_btn_evolve_disable_01"},
    {503, 'A', "img_btn_evolve_disable_01"},
    {601, 'A', "img_btn_upgrade_01", "img_btn_upgrade_02", "img_btn_upgrade_03"},
    {603, 'A', "img_btn_upgrade_03"},
    {1001, 'A', "img_btn_bottommenu_02", "img_btn_bottommenu_02", "img_btn_bottommenu_04"},
    {1002, 'A', "img_btn_bottommenu_01", "img_btn_bottommenu_01", "img_btn_bottommenu_04"},
    {1003, 'A', "img_btn_bottommenu_04"},
    {1004, 'A', "img_btn_bottommenu_03", "img_btn_bottommenu_03", "img_btn_bottommenu_04"},
    {2001, 'A', "img_btn_function_01"},
    {2002, 'A', "img_btn_function_01_active"},
    {2003, 'A', "img_btn_warp"},
    {2004, 'C', "icon_mail_01"},
    {2005, 'D', "img_blank_100"},
    {2006, 'C', "icon_btn_battery"},
    {2007, 'C', "icon_quest"},
    {3001, 'A', "img_btn_menu"},
    {3002, 'A', "img_btn_menu_active"},
    {4001, 'B', "img_btn_menu_tab_02", "img_btn_menu_tab_02_active", "img_btn_menu_tab_02_active"},
    {4002, 'B', "img_btn_menu_tab_02_active"},
    {4003, 'B', "img_btn_menu_tab_02_noti"},
    {4004, 'B', "img_btn_menu_tab_01", "img_btn_menu_tab_01_active", "img_btn_menu_tab_01_active"},
    {4005, 'B', "img_btn_menu_tab_01_active"},
    {4006, 'B', "img_btn_menu_tab_01_noti"},
    {4007, 'B', "img_btn_menu_tab_03", "img_btn_menu_tab_03_active", "img_btn_menu_tab_03_active"},
    {4008, 'B', "img_btn_menu_tab_03_active"},
    {4009, 'B', "img_btn_menu_tab_03_noti"},
    {5001, 'A', "img_btn_popup_01", "img_btn_popup_03", "img_btn_popup_04"},
    {6001, 'D', "img_btn_skill_bg"},
};

// The letter picks the folder by its distance from 'A': style 2004 has 'C', index 2, and gives
// "res/dev/ui/common/icon/img/icon_mail_01.png". Only 'A' to 'D' have an entry.
std::string buttonPicture(char folder, const char* file) {
    const char* folders[] = {"common/button", "menu/basic", "common/icon", "common/base"};
    return std::string("res/dev/ui/") + folders[folder - 'A'] + "/img/" + file + ".png";
}

// A sheet's texture goes under the sheet's path up to its first dot, with ".png".
std::string textureKey(std::string_view sheet) {
    // Leading dots are skipped so that they don't count as the first dot. "ui/menu.v2.plist" gives
    // "ui/menu.png", and a name without a dot is kept whole before the ending. An empty name, or
    // one of dots only, comes back unchanged.
    const auto begin = sheet.find_first_not_of('.');
    if (begin == std::string_view::npos) return std::string(sheet);
    return std::string(sheet.substr(begin, sheet.find('.', begin) - begin)) + ".png";
}

}  // namespace

bool AtlasManager::init() {
    total_ = loaded_ = 0;
    resources_.clear();
    return true;
}

// --- holding ---

void AtlasManager::addAtlas(std::string_view sheet) {
    const auto held =
        std::find_if(sheets_.begin(), sheets_.end(), [&](auto& h) { return h.name == sheet; });
    if (held != sheets_.end()) {
        ++held->users;
        return;
    }
    engine::FrameCache::instance().addSheet(sheet);
    sheets_.push_back({std::string(sheet), 1});
}

void AtlasManager::addSpriteFrame(std::string_view image) {
    const auto held =
        std::find_if(frames_.begin(), frames_.end(), [&](auto& h) { return h.name == image; });
    if (held != frames_.end()) {
        ++held->users;
        return;
    }
    // Without a frame nothing goes into the cache, but the name is counted below all the same, so
    // that adds and removes stay in pairs.
    if (engine::SpriteFrame* frame = engine::Sprite::create(image)->frame())
        engine::FrameCache::instance().add(image, frame);
    frames_.push_back({std::string(image), 1});
}

void AtlasManager::removeAtlas(std::string_view sheet) {
    const auto held =
        std::find_if(sheets_.begin(), sheets_.end(), [&](auto& h) { return h.name == sheet; });
    // An unknown name changes nothing. With two users the count falls to 1 and the sheet stays;
    // with one it falls to 0 and the sheet goes.
    if (held == sheets_.end() || --held->users > 0) return;
    // Taken out of the entry first, because erase destroys the entry while both caches below still
    // need the name.
    const std::string name = std::move(held->name);
    sheets_.erase(held);
    engine::FrameCache::instance().removeSheet(name);
    engine::TextureCache::instance().remove(textureKey(name));
}

void AtlasManager::removeSpriteFrame(std::string_view image) {
    const auto held =
        std::find_if(frames_.begin(), frames_.end(), [&](auto& h) { return h.name == image; });
    if (held == frames_.end() || --held->users > 0) return;
    const std::string name = std::move(held->name);
    frames_.erase(held);
    engine::FrameCache::instance().remove(name);
    engine::TextureCache::instance().remove(name);
}

// Setting every count to 1 makes each removeAtlas call take its entry out, however many users it
// had. A holder that gives its use back afterwards finds no entry, unless the sheet has been added
// again meanwhile.
void AtlasManager::clearAtlas() {
    for (Held& held : sheets_) held.users = 1;
    while (!sheets_.empty()) removeAtlas(std::string(sheets_.front().name));
}

void AtlasManager::clearSpriteFrame() {
    for (Held& held : frames_) held.users = 1;
    while (!frames_.empty()) removeSpriteFrame(std::string(frames_.front().name));
}

void AtlasManager::clearResource() {
    clearAtlas();
    clearSpriteFrame();
}

// --- the common pictures ---

void AtlasManager::preload(AtlasListener* listener) {
    total_ = loaded_ = 0;
    // Kept only while load runs, so a later direct call of load reports to nobody.
    listener_ = listener;
    load();
    listener_ = nullptr;
}

// Every call adds one more user to each listed picture, so after a second call it takes two
// removals to let one go. The list is read while it is still empty and kept after that.
void AtlasManager::load() {
    if (resources_.empty()) resources_ = engine::files::readPlist("cache_resource/resource.plist");
    const auto listOf = [&](const char* kind) -> const engine::ValueMap& {
        const auto list = resources_.find(kind);
        return list == resources_.end() ? engine::emptyValueMap : list->second.asMap();
    };
    const engine::ValueMap &sheets = listOf("atlas"), &images = listOf("sprite");
    total_ += static_cast<int>(sheets.size() + images.size());
    // Runs after an entry has been added, when total_ already includes it, so the division never
    // meets zero. After a reset, 3 sheets and 5 images give 12 as the first report, cut down from
    // 12.5, and 100 as the eighth.
    const auto tell = [&] {
        ++loaded_;
        const float part = static_cast<float>(loaded_) / static_cast<float>(total_);
        if (listener_) listener_->onAtlasProgress(static_cast<int>(part * 100.0f));
    };
    for (const auto& [key, sheet] : sheets) {
        addAtlas(sheet.asString());
        tell();
    }
    for (const auto& [key, image] : images) {
        addSpriteFrame(image.asString());
        tell();
    }
}

// --- pictures by code ---

void AtlasManager::setResource(engine::ImageView* view, const std::string& frame) {
    // A missing view or an empty path leaves the present picture, so the empty answer of
    // getSkillRangePath can be passed straight in.
    if (view && !frame.empty()) view->load(frame, engine::PictureKind::Frame);
}

void AtlasManager::setResource(engine::Sprite* sprite, const std::string& frame) {
    if (sprite && !frame.empty()) sprite->setFrame(frame);
}

void AtlasManager::setButtonTexture(engine::Button* button, int style, bool keepLabel) {
    if (!button) return;
    const auto* found = std::find_if(std::begin(kButtonStyles), std::end(kButtonStyles),
                                     [&](const ButtonStyle& s) { return s.style == style; });
    // These stay for a style that the table doesn't have, so such a button turns blank in all
    // three states.
    std::string normal = kBlank, pressed = kBlank, disabled = kBlank;
    if (found != std::end(kButtonStyles)) {
        normal = buttonPicture(found->folder, found->normal);
        pressed = *found->pressed ? buttonPicture(found->folder, found->pressed) : normal;
        disabled = *found->disabled ? buttonPicture(found->folder, found->disabled) : normal;
    }
    button->loadNormal(normal, engine::PictureKind::Frame);
    button->loadPressed(pressed, engine::PictureKind::Frame);
    button->loadDisabled(disabled, engine::PictureKind::Frame);

    auto* label = keepLabel ? nullptr : button->find<engine::Text>("label_value");
    if (!label) return;
    label->setFont(LanguageManager::getInstance()->getFont());
    // The normal picture of 105 and 205 is the one that 104 and 204 show when pressed, so their
    // label gets a place of its own.
    const bool isPressedToggle = style == 105 || style == 205;
    label->setPlaceFraction({0.5f, isPressedToggle ? 0.49f : 0.55f});
}

const char* AtlasManager::getElementPath(int attack, int defence) const {
    static constexpr const char* kIcons[3][3] = {
        {"res/dev/ui/common/icon/img/icon_type_normal.png",
         "res/dev/ui/common/icon/img/icon_type_normalphysical.png",
         "res/dev/ui/common/icon/img/icon_type_normalmagical.png"},
        {"res/dev/ui/common/icon/img/icon_type_physicalnormal.png",
         "res/dev/ui/common/icon/img/icon_type_physical.png",
         "res/dev/ui/common/icon/img/icon_type_physicalmagical.png"},
        {"res/dev/ui/common/icon/img/icon_type_magicalnormal.png",
         "res/dev/ui/common/icon/img/icon_type_magicalphysical.png",
         "res/dev/ui/common/icon/img/icon_type_magical.png"}};
    // Halving turns the ids 0, 2 and 4 into the indexes 0, 1 and 2. Attack picks the row and
    // defence the column, so 2 and 4 give icon_type_physicalmagical. Other ids are sorted out
    // first: 3 would halve to 1, and 6 would lie outside the table.
    const auto isElement = [](int id) { return id == 0 || id == 2 || id == 4; };
    return isElement(attack) && isElement(defence) ? kIcons[attack / 2][defence / 2]
                                                   : "res/local/sprite/common/blank.png";
}

std::string AtlasManager::getSkillRangePath(int type) const {
    // The types 13 to 16 become 1 to 4, so 14 gives "icon_skilltype_02.png". The "0" is fixed
    // text, which fits only numbers of one digit.
    if (type < 13 || type > 16) return "";
    return "res/local/sprite/common/icon/img/icon_skilltype_0" + std::to_string(type - 12) + ".png";
}

// A kind not named here gets the "blink" background, so the result is never empty.
std::string AtlasManager::getItemBG(int kind) const {
    const char* look = kind == item_category::kWeapon     ? "blue"
                       : kind == item_category::kArtifact ? "artifact"
                       : kind == item_category::kHeroSkin ? "purple"
                                                          : "blink";
    return std::string("res/local/sprite/item/normal/img/img_bg_") + look + ".png";
}
