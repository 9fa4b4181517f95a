/*
 * Handles the life of an account from its creation through each login to its deletion, and keeps
 * track of tutorials. CreateAccount and LoadAccount both end in Snapshot, which sends the whole
 * account. Create builds the stored account, hands it to the call with Begin and only then lets
 * Grant add what a StartData lists, because Grant works through the call's player. A login first
 * updates the times in stats, which Letters.Bring then compares with the present.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// Creating, loading and deleting accounts, and the progress in tutorials.
static class Logins
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.CreateAccount, Access.Account, (call, request) =>
        {
            // When the answer was lost, the repeated call gets the same account.
            if (!call.Services.HasState(call.AccountId))
                Create(call, request);
            // Also reached when the account exists already, which then comes back as it is and
            // ignores the request's data.
            return Snapshot(call);
        });
        routes.On(Calls.LoadAccount, Access.Account, (call, request) =>
        {
            Speak(call, request.langKey);
            // The right side is read before anything is assigned, so the old login time moves on
            // before it is overwritten. With a loginTime of 1000 and a call at 5000,
            // previousLoginTime becomes 1000 and loginTime 5000.
            var stats = call.Account.stats;
            (stats.previousLoginTime, stats.loginTime) = (stats.loginTime, call.ServerTime);
            // Needs the times set above: it reads previousLoginTime to tell how long the player
            // was away and whether a season began meanwhile.
            Letters.Bring(call);
            return Snapshot(call);
        });
        routes.On(Calls.CompleteFtue, Access.Account, (call, _) =>
        {
            call.Player.hasCompletedTheFTUE = true;
            // Sent once for each account, so repeating the call brings no second letter.
            Letters.FromTheHouse(call, "welcome");
            return new();
        });
        routes.On(Calls.CompleteTutorialSequence, Access.Account, (call, request) =>
        {
            var (lessons, name) = (call.Player.tutorialState, request.tutorialSequenceName);
            if (IsLesson(call, name))
                lessons.finishedSequences.Add(name);
            // The saved step goes even when the name is not a known lesson, which clears leftovers
            // of lessons that were dropped.
            lessons.sequenceStates.Remove(name);
            return new();
        });
        routes.On(Calls.SaveTutorialCurrentStep, Access.Account, (call, request) =>
        {
            var (lesson, step) = (request.tutorialSequenceName, request.tutorialStepName);
            if (step.Length is 0 or > 100)
                throw new Refusal("BAD_REQUEST");
            // An unknown lesson is no error: nothing is saved, and the answer is the same.
            if (IsLesson(call, lesson))
                call.Player.tutorialState.sequenceStates[lesson] = new() { sequenceName = lesson, stepName = step };
            return new();
        });
        // The delay is sent in whole minutes; a fraction is cut off.
        routes.On(Calls.GetDeletionRules, Access.Session, (_, _) => new() { delay = (int)Deletions.Grace.TotalMinutes });
        routes.On(Calls.DeleteAccount, Access.Account, (call, _) => MarkForDeletion(call, true));
        routes.On(Calls.KeepAccount, Access.Account, (call, _) => MarkForDeletion(call, false));
    }

    /// Others are not kept. The game may have one that new content has dropped since.
    static bool IsLesson(Call call, string name) => call.Catalogue.lessons?.sequences.Exists(l => l.sequenceName == name) == true;

    /// Only for the player's own account.
    static BaseResponse MarkForDeletion(Call call, bool delete)
    {
        // The id in the call's argument must be that of the user who is logged in.
        if (call.Argument != call.UserId)
            throw new Refusal("FORBIDDEN", 403);
        // The mark on the account and the entry in Deletions change together, so that both tell
        // the same.
        call.Account.toDelete = delete;
        if (delete)
            Deletions.Plan(call);
        else
            Deletions.Forget(call);
        return new();
    }

    /// The account without what only the server knows.
    static AccountLoadResponse Snapshot(Call call)
    {
        // Comes before the account is written, so that what it opens is part of the answer.
        MissionPages.Open(call);
        // Writing the stored account and reading it as the plain Account leaves out what that type
        // does not have. The result is a copy, so later changes to the account do not reach it.
        return new() { account = Json.Read<Account>(Json.WriteBytes(call.Account)) };
    }

    static void Create(Call call, AccountRegisterRequest request)
    {
        // Refused before anything is created. A language that is too long is an error here, while
        // Speak ignores it.
        if (request.deviceId.Length > 100 || request.langKey.Length > 16)
            throw new Refusal("BAD_REQUEST");
        var now = call.ServerTime;
        var account = new StoredAccount
        {
            id = call.AccountId,
            ver = OlderAccounts.Version,
            stats =
            {
                createTime = now,
                signupTime = now,
                loginTime = now,
            },
            auth = { deviceId = request.deviceId, UID = call.UserId },
            config = { langKey = request.langKey },
        };
        // From here on the call has an account; the catalogue, Grant and Idle.Restart are used
        // only after this.
        call.Begin(account);
        var catalogue = call.Catalogue;
        var player = account.player;
        player.accountBattleHistoryManager.takenTowers = [];
        account.playerProfile.selectedProfilePicture = 1;
        // Only on developers' servers may the game choose with what a player begins.
        var template = call.Services.Options.Developer ? request.desiredPlayerTemplate : null;
        // An unknown template, or none, falls back to the first start of the catalogue. If there
        // is none at all, the player begins at level 1 without gifts.
        var start = catalogue.starts.Find(s => s.name == template) ?? catalogue.starts.FirstOrDefault();
        player.level = Math.Max(1, start?.playerLevel ?? 1);
        // The level must be set by now, as it picks the row with the currency limits.
        if (catalogue.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)?.Get(player.level) is { } level)
            foreach (var (currency, cap) in level.currenciesMax)
                player.currencies[currency].currentMaxValue = cap;
        if (start != null)
            Grant(call, start);
        // The first items do not count for missions.
        player.accountMissionsManager = new();
        Idle.Restart(call);
    }

    /// Sets the language of guilds and letters.
    static void Speak(Call call, string language)
    {
        // Empty or overlong values leave the language as it was, and the login goes on.
        if (language.Length is > 0 and <= 16)
            call.Account.config.langKey = language;
    }

    static void Grant(Call call, StartData start)
    {
        var player = call.Player;
        foreach (var gift in start.items)
            call.Changes.Give(gift.item, gift.quantity, -1, false);
        foreach (var hero in start.heroes)
        {
            var unit = call.Changes.Unit(hero.unitData!);
            unit.level = Math.Max(1, hero.level);
            // Never lowers the stars a unit comes with: a start with 0 stars leaves a unit of 2 at
            // 2.
            unit.starLevel = Math.Max(hero.star, unit.starLevel);
            unit.tier = hero.tier;
        }
        // The first four heroes in the start's order form the first team; with fewer heroes it is
        // smaller.
        player.teamManager.teams.Add(new() { teamUnitIds = [.. start.heroes.Take(4).Select(h => h.unitData!.internalId)] });
        // Players who begin in the middle of the story need no tutorials.
        if (start.wonBattles.Count > 0 && call.Catalogue.lessons is { } lessons)
            player.tutorialState.finishedSequences.UnionWith(lessons.sequences.Select(l => l.sequenceName));
        foreach (var battle in start.wonBattles)
        {
            Battles.Record(call, battle, 3, []);
            Battles.TakeTower(call, battle);
        }
    }
}
