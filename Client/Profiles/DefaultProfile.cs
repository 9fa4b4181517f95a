/*
 * Builds the profile for unknown players from the catalogue's defaultPlayerData on the first
 * request, and returns the same object for that catalogue afterwards. Callers share it and must
 * not change it.
 */
using System.Runtime.CompilerServices;
using Tarnwick.Records;

namespace Tarnwick.Client;

/// The profile of players without known data.
public static class DefaultProfile
{
    /// <summary>
    /// Keys are held weakly, so a profile can be collected together with its catalogue.
    /// </summary>
    static readonly ConditionalWeakTable<GameDataManager, PlayerData> known = [];

    public static PlayerData GetDefaultUGCPlayerData(this GameDataManager catalogue) => known.GetValue(catalogue, static c =>
        {
            var somebody = c.defaultPlayerData;
            var profile = new PlayerData
            {
                friendlyName = somebody.GetFriendlyName(),
                accountUid = somebody.GetAccountUid(),
                pictureId = somebody.GetPictureId(),
                level = somebody.GetLevel(),
                progress = somebody.GetProgress(),
            };
            profile.SetUnits(somebody.GetUnitList().Select(u => new PlayerData.Unit(u)));
            return profile;
        });
}
