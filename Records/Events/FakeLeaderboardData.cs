namespace Tarnwick.Records;

/// A player as the profile screens show one.
public interface IPlayerData
{
    string GetFriendlyName();
    string? UserId { get; }
    string GetAccountUid();
    int GetPictureId();
    int GetLevel();
    List<PlayableUnitConfig> GetUnitList();
    int[] GetProgress();
}

/// The invented players on the leaderboard of the tutorial, highest score first.
[Short(nameof(players))]
public sealed class FakeLeaderboardData : DataAsset
{
    /// An invented player. Heroes and progress are computed from the name, so the same name always has the same profile.
    public sealed class PlayerData : IPlayerData
    {
        [Key("name")]
        public string friendlyName = "Name";
        public string accountUid = "ID";

        [Key("picture")]
        public int pictureId;
        public long score;
        public int level;

        [NotContent]
        public List<PlayableUnitConfig> unitList = [];

        [NotContent]
        public int[] progress = new int[Enum.GetValues<BattleModeEnum>().Length];

        [NotContent]
        public bool init;

        PlayerData Generated
        {
            get
            {
                if (!init)
                    GenerateFakeData();
                return this;
            }
        }

        public string GetFriendlyName() => friendlyName;

        public string? UserId => null;

        public string GetAccountUid() => Generated.accountUid;

        public int GetPictureId() => pictureId;

        public int GetLevel() => level;

        public List<PlayableUnitConfig> GetUnitList() => Generated.unitList;

        public int[] GetProgress() => Generated.progress;

        /// Seeds the random generator with the name; every draw below is part of the profile.
        public void GenerateFakeData()
        {
            accountUid = friendlyName.Replace(' ', '_').ToLowerInvariant();
            var seed = 0;
            foreach (var letter in friendlyName)
                seed = unchecked((seed + letter) * 2);
            RandomHelper.SetDetermenisticSeed(seed);
            unitList = [];
            init = true;
            if (GameDataManager.Current is not { } catalogue)
                return;
            for (var mode = BattleModeEnum.NORMAL; mode <= BattleModeEnum.MAGIC_BEAN; mode++)
            {
                if (catalogue.GetRegionList(mode)?.regionList is not { Count: > 0 } regions)
                    continue;
                var battles = regions[RandomHelper.GetNextDeterministic(regions.Count)].GetBattleDatas();
                if (battles.Count > 0)
                    progress[(int)mode] = battles[RandomHelper.GetNextDeterministic(battles.Count)].internalId;
            }
            foreach (var hero in catalogue.GetPlayableUnitDataList().Values)
            {
                if (RandomHelper.GetNextDeterministic() % 100 > 50)
                    continue;
                var stars = RandomHelper.GetNextDeterministic() % 5 + 1;
                var heroLevel = RandomHelper.GetNextDeterministic() % 99 + 1;
                var battles = RandomHelper.GetNextDeterministic() % 99 + 1;
                var unit = new PlayableUnitConfig();
                unit.Init(hero, stars, heroLevel, 0, [], battles);
                unitList.Add(unit);
            }
        }
    }

    public List<PlayerData> players = [];

    /// The player ranks before others with the same score.
    public int GetFakeRank(long score) => players.TakeWhile(p => score < p.score).Count() + 1;
}
