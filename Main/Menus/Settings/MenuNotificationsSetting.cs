/*
 * Builds the reminder switches and stores each choice through UserHelper. Turning one on where
 * desktop messages are not possible also opens a notice, and the reminder for the closed game is
 * then switched off again, since it has no other way to appear.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Settings;

/// Settings of reminders.
static class MenuNotificationsSetting
{
    static SceneObject Switch(string icon, string key, RectTransform rect, Reminder reminder)
    {
        // Set needs the toggle that is only created along with the switch. The out parameter fills
        // this variable during that call, and Set reads it later, when the player flips the
        // switch.
        Toggle? toggle = null;
        return SettingRows.Switch(icon, key, rect, UserHelper.IsReminded(reminder), Set, out toggle);

        void Set(bool on)
        {
            // The choice is stored before the check, so the other reminders stay on even without
            // desktop messages. A call with false ends at the check and opens no notice.
            UserHelper.SetReminded(reminder, on);
            if (!on || DesktopMessage.IsPossible)
                return;
            // The others also remind within the game.
            if (reminder == Reminder.WhenClosed)
                toggle?.isOn = false;
            GenericErrorPopup.ShowError(
                "SETTINGS_NOTIFICATION_INACTIVE_POPUP_TITLE",
                "SETTINGS_NOTIFICATION_INACTIVE_POPUP_MESSAGE",
                true,
                null
            );
        }
    }

    public static SceneObject[] Rows() =>
        [
            MenuGameplaySetting.Pair(
                Switch("menus/IdleRewards", "SETTINGS_REMIND_IDLE", MenuGameplaySetting.Half, Reminder.IdleFull),
                Switch("menus/FreeGift", "SETTINGS_REMIND_WISH", MenuGameplaySetting.Half, Reminder.FreeWish)
            ),
            MenuGameplaySetting.Pair(
                Switch("modes/CASTLE", "SETTINGS_REMIND_CASTLE", MenuGameplaySetting.Half, Reminder.CastleReset),
                Switch("menus/Missions", "SETTINGS_REMIND_ERRANDS", MenuGameplaySetting.Half, Reminder.Missions)
            ),
            Switch("menus/News", "SETTINGS_REMIND_CLOSED", MenuSettings.Line(), Reminder.WhenClosed),
            new SceneObject("Words", Skin.Middle(MenuSettings.Width - 80, 130))
            {
                Skin.Text(Skin.Sentence(TextProvider.GetText("SETTINGS_REMIND_TEXT"), 28), RectTransform.Fill()),
            },
        ];
}
