using Tarnwick.Engine;

namespace Tarnwick.Records;

/// A picture for the player's profile, earned by objectives that the player's state can answer.
public sealed class ProfilePictureData : RegistryDataObject
{
    public AssetReference? picture;
    public string unlockLoca = "";

    /// Not listed while it is locked.
    public bool hide;
    public List<MissionObjective> objectives = [];

    /// What a player still has to do for it.
    public MissionObjective? Missing(PlayerFacts player) => objectives.Find(o => o.GetSaveDependentCurrentValue(player) < o.goal);
}
