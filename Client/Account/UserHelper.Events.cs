/*
 * Remembers per event which difficulty was chosen, which were seen and which ranks were last
 * shown. Each kind of data is one JSON dictionary by event id, stored under a key of the account.
 * Nothing is held in memory: a getter reads the dictionary anew, and a setter reads it, changes
 * one entry and writes it back whole. An entry carries its run, by which old data is told from
 * current.
 */
using Tarnwick.Engine;

namespace Tarnwick.Client;

/// The chosen difficulty of an event, and the difficulties and ranks that the player has seen. The data is saved for one run and ignored in
/// the next.
public static partial class UserHelper
{
    sealed class ChosenPath
    {
        /// The difficulty.
        public int x = -1;

        /// The run.
        public int y = -1;
    }

    sealed class SeenPaths
    {
        /// <summary>
        /// In the order they were added; the same difficulty can occur more than once.
        /// </summary>
        public List<int> Item1 = [];
        public int Item2 = -1;
    }

    /// The ranks on the leaderboards of players and guilds.
    sealed class SeenPlaces
    {
        public int run = -1;
        public int player;
        public int guild;
    }

    /// <summary>
    /// A missing or empty value and a JSON null give an empty dictionary, so callers need no null
    /// check. Changes to the result are lost unless WriteByEvent follows.
    /// </summary>
    static Dictionary<int, T> ReadByEvent<T>(string name) =>
        GetUserKeyStringValue(OfAccount(name)) is { Length: > 0 } json ? Json.Read<Dictionary<int, T>>(json) ?? [] : [];

    static void WriteByEvent<T>(string name, Dictionary<int, T> values) => SetUserKeyValue(OfAccount(name), Json.Write(values));

    /// Both are −1 if there is none. Difficulties count from 0.
    public static (int Difficulty, int Run) GetEventDifficulty(int eventId) =>
        ReadByEvent<ChosenPath>(EVENT_DIFFICULTY).GetValueOrDefault(eventId) is { } chosen ? (chosen.x, chosen.y) : (-1, -1);

    /// <summary>
    /// A chosen difficulty also counts as seen in both lists. Choosing 2 in run 7 stores x = 2 and
    /// y = 7, and adds 2 to each list for run 7.
    /// </summary>
    public static void SetEventDifficulty(int eventId, int runId, int difficulty)
    {
        var chosen = ReadByEvent<ChosenPath>(EVENT_DIFFICULTY);
        chosen[eventId] = new() { x = difficulty, y = runId };
        WriteByEvent(EVENT_DIFFICULTY, chosen);
        SetEventDifficultySeen(eventId, runId, difficulty);
        SetEventDifficultyPopupSeen(eventId, runId, difficulty);
    }

    public static void SetEventDifficultySeen(int eventId, int runId, int difficulty) =>
        AddSeen(EVENT_DIFFICULTY_SEEN, eventId, runId, difficulty);

    public static void SetEventDifficultyPopupSeen(int eventId, int runId, int difficulty) =>
        AddSeen(EVENT_DIFFICULTY_POPUP_SEEN, eventId, runId, difficulty);

    /// <summary>
    /// The run is returned unchecked, so the caller has to compare it with the current one. An
    /// event without an entry gives an empty list and −1.
    /// </summary>
    public static (List<int> Difficulties, int Run) GetEventDifficultySeen(int eventId) => Seen(EVENT_DIFFICULTY_SEEN, eventId);

    public static (List<int> Difficulties, int Run) GetEventDifficultyPopupSeen(int eventId) => Seen(EVENT_DIFFICULTY_POPUP_SEEN, eventId);

    static (List<int>, int) Seen(string name, int eventId) =>
        ReadByEvent<SeenPaths>(name).GetValueOrDefault(eventId) is { } seen ? (seen.Item1, seen.Item2) : ([], -1);

    static void AddSeen(string name, int eventId, int runId, int difficulty)
    {
        var all = ReadByEvent<SeenPaths>(name);
        // Another run replaces the entry instead of adding to it: with 0 and 1 seen in run 7,
        // adding 2 in run 8 leaves only 2, under run 8.
        if (!all.TryGetValue(eventId, out var seen) || seen.Item2 != runId)
            all[eventId] = seen = new() { Item2 = runId };
        seen.Item1.Add(difficulty);
        WriteByEvent(name, all);
    }

    public static void ClearEventDifficultySeen(int eventId)
    {
        foreach (var name in (ReadOnlySpan<string>)[EVENT_DIFFICULTY_SEEN, EVENT_DIFFICULTY_POPUP_SEEN])
        {
            var all = ReadByEvent<SeenPaths>(name);
            if (!all.TryGetValue(eventId, out var seen))
                continue;
            // Only the list is emptied. The entry keeps its run, so a later AddSeen for that run
            // goes on with it.
            seen.Item1.Clear();
            WriteByEvent(name, all);
        }
    }

    /// 0 if the leaderboard was never opened.
    public static (int Player, int Guild) GetPlacesSeen(int eventId, int runId) =>
        ReadByEvent<SeenPlaces>(EVENT_PLACES_SEEN).GetValueOrDefault(eventId) is { } seen && seen.run == runId
            ? (seen.player, seen.guild)
            : (0, 0);

    /// <summary>
    /// Both ranks are replaced together, so a caller that changes one must pass the other again.
    /// Only one run is kept per event; GetPlacesSeen gives 0 and 0 for a different one.
    /// </summary>
    public static void SetPlacesSeen(int eventId, int runId, int player, int guild)
    {
        var all = ReadByEvent<SeenPlaces>(EVENT_PLACES_SEEN);
        all[eventId] = new()
        {
            run = runId,
            player = player,
            guild = guild,
        };
        WriteByEvent(EVENT_PLACES_SEEN, all);
    }
}
