using Tarnwick.Engine;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Story;

/// Dialogs without pictures: when words appear, and when a tap continues.
public sealed class DialogTests : WidgetFixture
{
    const float delay = 0.033f;

    readonly DialogRunner runner;
    readonly List<string> heard = [];

    public DialogTests()
    {
        root.Add(new SceneObject("Screen", new Canvas()) { (runner = DialogRunner.Create().Need<DialogRunner>()).owner });
        DialogRunner.DefaultPlayMode = DialogPlayMode.DEFAULT;
    }

    void Launch(DialogTextMode mode, params string[] lines) =>
        runner.LaunchSequence(
            new()
            {
                textMode = mode,
                nextDelayTime = delay,
                dialogElements = [.. lines.Select(l => new DialogElement { locaWords = l })],
            },
            (index, total, status) => heard.Add($"{index}/{total} {status}")
        );

    bool WaitsForTap => runner.callToActionSprite.Active;

    [Theory]
    [InlineData(DialogTextMode.CHARACTER_BY_CHARACTER, "thirty letters are in this line", 32)]
    [InlineData(DialogTextMode.WORD_BY_WORD, "six words are in this line", 7)]
    public void A_text_is_complete_one_delay_after_its_last_piece(DialogTextMode mode, string line, int delays)
    {
        Launch(mode, line);
        Pass(delays * delay - 0.01f, 0.01f);
        Assert.False(WaitsForTap);
        Pass(0.04f, 0.01f);
        Assert.True(WaitsForTap);
    }

    [Fact]
    public void The_first_tap_completes_the_line_and_the_next_one_continues()
    {
        Launch(DialogTextMode.CHARACTER_BY_CHARACTER, "A long line that nobody wants to wait for", "The end");
        Pass(0.3f);
        runner.OnTap();
        Assert.Equal("A long line that nobody wants to wait for", runner.dialogText.text.Words);
        Pass(0.1f);
        // Taps in quick succession count as one.
        runner.OnTap();
        Assert.Equal(["0/2 LINE_STARTED"], heard);
        Pass(0.2f);
        runner.OnTap();
        Pass(0.3f);
        runner.OnTap();
        Pass(0.3f);
        runner.OnTap();
        Assert.Equal(["0/2 LINE_STARTED", "1/2 LINE_STARTED", "2/2 LINE_ENDED"], heard);
        Assert.False(runner.IsDialogRunning);
    }

    [Theory]
    [InlineData(DialogPlayMode.DEFAULT, 0, 0)]
    [InlineData(DialogPlayMode.DEFAULT, 3, 3)]
    [InlineData(DialogPlayMode.AUTO, 3, 2)]
    [InlineData(DialogPlayMode.AUTO, 0, 2)]
    [InlineData(DialogPlayMode.SKIP, 3, 0.5f)]
    public void A_line_that_goes_on_by_itself_stays_as_long_as_the_player_wants_to_read(DialogPlayMode mode, float own, float stays)
    {
        DialogRunner.DefaultPlayMode = mode;
        runner.LaunchSequence(
            new()
            {
                dialogElements =
                [
                    .. Enumerable
                        .Range(0, 2)
                        .Select(_ => new DialogElement
                        {
                            locaWords = "…",
                            runMode = DialogRunMode.AUTO,
                            displayTime = own,
                        }),
                ],
            },
            DialogRunner.AtEnd(() => heard.Add("over"))
        );
        Pass(2 * stays - 0.1f, 0.02f);
        Assert.Empty(heard);
        Pass(0.2f, 0.02f);
        Assert.Equal(["over"], heard);
    }

    [Fact]
    public void A_dialog_that_cannot_be_shown_ends_immediately()
    {
        PopupManager.LaunchDialog(null, DialogRunner.AtEnd(() => heard.Add("over")));
        PopupManager.LaunchDialog(new(), DialogRunner.AtEnd(() => heard.Add("over")));
        Assert.Equal(["over", "over"], heard);
    }

    [Fact]
    public void The_speaker_is_named_and_looks_as_the_line_wants()
    {
        string[] moods = ["calm", "merry"];
        DialogCharacter Somebody(string name) =>
            new() { characterName = name, dialogMoodSpritesRef = [.. moods.Select(mood => new AssetReference($"{mood} {name}"))] };
        var (owl, bat) = (Somebody("owl"), Somebody("bat"));
        Publish(new[] { owl, bat }.SelectMany(who => who.dialogMoodSpritesRef).Select(face => face!.Key));
        Assets.Register(Pixels.Read);
        runner.LaunchSequence(
            new()
            {
                leftCharacter = owl,
                rightCharacter = bat,
                dialogElements =
                [
                    new()
                    {
                        locaWords = "Who?",
                        side = DialogSide.LEFT,
                        speakingCharacterMood = DialogMood.LAUGHING,
                    },
                    new()
                    {
                        locaWords = "Me.",
                        side = DialogSide.RIGHT,
                        nonSpeakingCharacterMood = DialogMood.LAUGHING,
                        accessory = new() { words = "BACKWARDS", mirrored = true },
                    },
                    // There is no such portrait.
                    new()
                    {
                        locaWords = "Oh.",
                        side = DialogSide.RIGHT,
                        speakingCharacterMood = DialogMood.ANGRY,
                    },
                ],
            },
            null
        );
        string Seen() =>
            $"{runner.leftCharacterUI.characterImage.sprite?.name}, {runner.rightCharacterUI.characterImage.sprite?.name}: {runner.owner.Words()}";
        for (var i = 0; i < 500 && runner.dialogText.text.text.Length == 0; i++)
        {
            Pass(0.02f);
            Thread.Sleep(1);
        }
        Pass(1);
        Assert.Equal("merry owl, calm bat: owl | Who?", Seen());
        new Robot().Press(Key.Enter);
        Pass(1);
        Assert.Equal("merry owl, calm bat: bat | Me.", Seen());
        Assert.Equal(-1, runner.owner.FindDeep("Accessory")!.FindDeep("Words")!.localScale.X);
        new Robot().Press(Key.Enter);
        Pass(1);
        Assert.Equal("calm owl, calm bat: bat | Oh.", Seen());
    }

    [Fact]
    public void The_speaker_is_highlighted()
    {
        var speaker = runner.leftCharacterUI;
        var light = speaker.characterImage.color;
        speaker.Init(new(), DialogSide.LEFT);
        Assert.NotEqual(light, speaker.characterImage.color);
        speaker.SetSpeakingStatus(true);
        Pass(0.3f);
        Assert.Equal(light, speaker.characterImage.color);
        speaker.SetSpeakingStatus(false);
        Pass(0.3f);
        Assert.NotEqual(light, speaker.characterImage.color);
    }
}
