/*
 * Lets the first steps run into content that fails to arrive. Publish adds one more bundle with
 * the tag all to what the base class publishes, Fault disturbs its download, and the step once,
 * which needs that tag, has to stop with a question. After the retry the steps go on through a
 * dialog and a film to the home menu.
 */
using System.Security.Cryptography;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Main.Onboarding;

/// A new player begins while a part of the content is still on its way.
public sealed class LateDownloadTests : LedGame
{
    protected override (string, string) Taught =>
        (
            "\"firstSteps\": \"evening\"",
            """
            {
                "dialog once": { "lines": ["LEFT ONCE"] },
                "dialog hello": { "lines": ["LEFT HELLO"] },
                "cinematic film": { "actions": [{ "type": "DELAY", "delayTime": 0.5 }] },
                "first steps evening": { "steps": [
                    { "kind": "terms", "step": "terms", "at": "SPLASH NOTHING" },
                    { "kind": "dialog", "step": "once", "download": "all", "at": "SPLASH NOTHING", "dialog": "once" },
                    { "kind": "cinematic", "step": "film", "cinematic": "film" },
                    { "kind": "dialog", "step": "hello", "isLoginRequired": true, "at": "MENU HOME", "dialog": "hello" },
                ] },
            }
            """
        );

    protected override void Publish(string revision)
    {
        base.Publish(revision);
        var published = Path.Combine(folder, "published");
        var list = Assert.Single(Directory.GetFiles(published, "catalog_*.json"));
        var catalogue = Catalogue.Read(File.ReadAllBytes(list));
        // The bundle is written under a passing name, since its final one is made from the hash of
        // its own bytes. The catalogue then gets that name, the length and the hash, and replaces
        // the old list under the same file name.
        var bundle = Path.Combine(published, "new");
        Bundle.Write(bundle, [("picture", [1, 2, 3])]);
        var sum = Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(bundle)));
        catalogue.Bundles.Add(new(BundleInfo.NameFor("late", sum), new FileInfo(bundle).Length, sum, ["all"]));
        File.Move(bundle, Path.Combine(published, catalogue.Bundles[^1].Name));
        File.WriteAllBytes(list, catalogue.Write());
    }

    [Fact]
    public void A_step_waits_for_its_content_and_then_leaves_the_downloading_scene_for_good()
    {
        // Set before the tap, so that it is in place when the step asks for the bundle.
        Fault("Drop", "late-");
        Tap();
        Accept();
        var question = Question();
        Assert.Equal(SceneType.DLC, SceneFieldManager.instance.CurrentSceneType);
        question.OnRetry();
        Assert.Equal("ONCE", Asked());
        Obey();
        // HELLO is due only at MENU HOME, so reaching it after the film shows that the steps did
        // not fall back to DLC.
        Until(() => SceneFieldManager.instance.CurrentSceneType == SceneType.CINEMATIC);
        Assert.Equal("HELLO", Asked());
        Assert.DoesNotContain(Logged, l => l.Contains("Cannot happen"));
    }
}
