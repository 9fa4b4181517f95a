using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// How far the player has been led: by the first steps, which begin the game, and then by lessons.
public sealed class Guidance
{
    public bool AreFirstStepsRunning { get; set; }
    public bool AreFirstStepsDone { get; set; }

    /// True while the player must not leave the screen of the steps.
    public bool AreFirstStepsLeading => AreFirstStepsRunning && !AreFirstStepsDone;

    public FtueStepDataType CurrentFtueStepDataType { get; set; } = FtueStepDataType.HOME;

    /// The finished lessons, and where the others were left.
    public TutorialState Lessons { get; } = new();

    public bool IsFinished(string lesson) => Lessons.finishedSequences.Contains(lesson);

    /// Marks the lesson of an event as finished.
    public void SaveTutoEvent(string lesson) => Lessons.finishedSequences.Add(lesson);

    /// A lesson leads the player at the moment.
    public bool IsLessonRunning { get; set; }

    /// During some lessons heroes are shown as if they had the maximum level.
    public bool ForceMaxedOutUnits { get; set; }
    public bool StopForceMaxedOutUnits { get; set; }
}
