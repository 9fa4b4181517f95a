using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Settings;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

public sealed class SettingsTests : OnlineGame
{
    static bool Stands<T>()
        where T : BaseMenu => MenuManager.instance?.CurrentMenu is T && SceneFieldManager.instance!.fading!.IsInStandBy();

    [Fact]
    public void The_way_back_from_the_settings_leads_home()
    {
        EnterGame();
        SettingButtonComponent.OnSetting();
        Until(Stands<MenuSettings>);
        Assert.Equal("Menu_HOME/Menu_SETTINGS/", SceneFieldManager.instance!.GetStringNavigation());
        SceneFieldManager.instance.OnReturnButton();
        Until(Stands<Homepage>);
        Assert.Equal("Menu_HOME/", SceneFieldManager.instance.GetStringNavigation());
    }

    [Fact]
    public void Another_language_starts_the_game_again_and_stays()
    {
        Until(() => CanStart);
        UserHelper.SetLang("en");
        TextProvider.instance!.SetLang("en");
        MenuStart.OnSettingButton();
        Until(Stands<MenuSettings>);
        robot.Press("English").Wait(0.5f).Press("Français");
        Until(Stands<MenuStart>);
        Assert.Contains("Réglages", robot.Texts);
        Start();
        Until(() => CanStart);
        Assert.Contains("Réglages", robot.Texts);
    }

    [Fact]
    public void The_history_may_go_under_an_open_menu_and_there_is_still_a_way_back()
    {
        Until(() => CanStart);
        MenuStart.OnSettingButton();
        Until(Stands<MenuSettings>);
        SceneFieldManager.instance!.ClearHistory();
        SceneFieldManager.instance.OnReturnButton();
        Until(Stands<MenuStart>);
    }

    /// The message must appear above the sign that the game is waiting.
    [Fact]
    public void Whoever_is_locked_out_while_waiting_can_read_and_answer()
    {
        EnterGame();
        Start();
        Until(() => CanStart);
        Fault("Locked", "/accounts/load");
        ServerListManager.instance!.GoToServer();
        Assert.Equal(TextProvider.GetText("LOCKED_OUT_TITLE"), Question().title.text);
        Until(() => !NetworkHelper.instance!.IsLoadingOverlayActive());
        robot.Wait(0.5f).Press("OK");
        Until(() => Popup<GenericErrorPopup>() == null && CanStart);
    }

    [Fact]
    public void What_is_set_outlives_a_program_that_is_killed()
    {
        UserHelper.SetUserKeyValue("lamp", 3);
        Start();
        Assert.Equal(3, UserHelper.GetUserKeyIntValue("lamp"));
    }

    [Fact]
    public void Each_switch_changes_its_own_setting()
    {
        Until(() => CanStart);
        MenuStart.OnSettingButton();
        Until(Stands<MenuSettings>);
        (string Name, Func<bool> IsOn)[] settings =
        [
            ("SETTINGS_AUTO", UserHelper.GetAutoModeKeepForBattleSave),
            ("SETTINGS_BATTERY", UserHelper.GetBattleSaveScreen),
        ];
        foreach (var (name, _) in settings)
        {
            var before = settings.Select(s => s.IsOn()).ToList();
            var row = robot.Showing(TextProvider.GetText(name)).Parent!;
            robot.Press((row.GetBelow<Toggle>() ?? row.Parent!.GetBelow<Toggle>())!.owner).Wait(0.2f);
            Assert.Equal([name], settings.Where((s, i) => s.IsOn() != before[i]).Select(s => s.Name));
        }
    }

    [Fact]
    public void Whoever_gave_up_the_account_may_think_better_of_it()
    {
        EnterGame();
        User.instance!.DeleteRequest();
        Until(() => CanStart);
        Assert.True((bool)Account["toDelete"]!);
        ServerListManager.instance!.GoToServer();
        Until(() => MenuManager.instance?.ActivePopup is not null and not TermsPopup, 10);
        User.instance.CancelDeleteRequest();
        Until(Stands<Homepage>);
        Assert.False((bool)Account["toDelete"]!);
    }

    [Fact]
    public void Whoever_signs_in_gives_a_name_and_a_word_or_thinks_better_of_it()
    {
        Until(() => CanStart);
        List<ProviderAccount?> answers = [];
        ProviderPopup.Ask(answers.Add);
        var popup = Popup<ProviderPopup>()!;
        (popup.name.text, popup.secret.text) = ("maren", "lamp oil and soup");
        robot.Wait(0.5f).Press(TextProvider.GetText("BUTTON_SIGN_IN"));
        Until(() => Popup<ProviderPopup>() == null);
        ProviderPopup.Ask(answers.Add);
        Popup<ProviderPopup>()!.Close();
        Assert.Equal([new("maren", "lamp oil and soup"), null], answers);
    }
}
