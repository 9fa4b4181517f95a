/*
 * Checks the two ways in which UserHelper carries data from the home folder to the folder of a
 * server. TakeChoicesAlong copies settings but leaves the account token behind, while MoveStory
 * takes the token and the inbox file away from home. UserHelper works on the folder opened last,
 * so the tests open a folder again before they look into it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Client.Core;

public sealed class ServerFolderTests : CoreFixture
{
    [Fact]
    public void Each_server_has_its_own_account_and_settings_are_kept()
    {
        var home = Directory.CreateTempSubdirectory("tarnwick-home").FullName;
        var away = Path.Combine(home, "servers", "friend");
        UserHelper.Open(home);
        UserHelper.SetLang("fr");
        UserHelper.SetFederatedToken("own story");
        // 0 differs from the fallback of 1 used for reading below, so a volume that was not copied
        // would be noticed.
        Preferences.Set("musicVolume", 0f);
        Preferences.Save();

        UserHelper.TakeChoicesAlong(home, away);
        UserHelper.Open(away);
        Assert.Equal(("fr", "", 0), (UserHelper.GetLang(), UserHelper.GetFederatedToken(), Preferences.GetFloat("musicVolume", 1)));
        UserHelper.SetFederatedToken("story with friends");
        UserHelper.SetLang("en");

        // Later changes in one folder do not affect the other.
        UserHelper.TakeChoicesAlong(home, away);
        // The folder has its own language by now, and the second call must not put fr in place of
        // en.
        UserHelper.Open(away);
        Assert.Equal(("en", "story with friends"), (UserHelper.GetLang(), UserHelper.GetFederatedToken()));
        UserHelper.Open(home);
        Assert.Equal(("fr", "own story"), (UserHelper.GetLang(), UserHelper.GetFederatedToken()));
        Preferences.Close();
        Directory.Delete(home, true);
    }

    [Fact]
    public void A_story_from_a_friends_server_goes_on_in_that_servers_folder()
    {
        var home = Directory.CreateTempSubdirectory("tarnwick-home").FullName;
        var away = Path.Combine(home, "servers", "friend");
        UserHelper.Open(home);
        UserHelper.SetFederatedToken("story with friends");
        UserHelper.SaveAccountUid("7");
        Preferences.Save();
        // The inbox has a folder setting of its own, which must be switched along with UserHelper.
        Inbox.Folder = home;
        File.WriteAllText(Inbox.GetInboxFileName(), "letters");

        UserHelper.MoveStory(home, away);
        UserHelper.Open(away);
        Inbox.Folder = away;
        Assert.Equal("story with friends", UserHelper.GetFederatedToken());
        Assert.Equal("letters", File.ReadAllText(Inbox.GetInboxFileName()));
        // The setting is static, so it is reset to keep later tests away from this folder.
        Inbox.Folder = "";
        UserHelper.Open(home);
        // The token is gone from home, so the story was moved and not copied.
        Assert.Equal("", UserHelper.GetFederatedToken());

        // It moves only once: what is there now is another story.
        UserHelper.SetFederatedToken("own story");
        Preferences.Save();
        UserHelper.MoveStory(home, away);
        UserHelper.Open(away);
        Assert.Equal("story with friends", UserHelper.GetFederatedToken());
        UserHelper.Open(home);
        Assert.Equal("own story", UserHelper.GetFederatedToken());
        Preferences.Close();
        Directory.Delete(home, true);
    }
}
