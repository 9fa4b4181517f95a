/*
 * Keeps the toggles that join through their group property, and turns off the others when one is
 * chosen.
 */
namespace Tarnwick.Engine;

/// Toggles of which one is selected.
public sealed class ToggleGroup : Component
{
    internal readonly List<Toggle> members = [];

    public Toggle? Chosen => members.Find(t => t.isOn);

    internal bool IsLast(Toggle toggle) => !members.Exists(t => t != toggle && t.isOn);

    internal void TurnOthersOff(Toggle chosen)
    {
        // Loops over a copy, because listeners run by TurnOff may change the members.
        foreach (var toggle in members.ToArray())
            if (toggle != chosen && toggle.isOn)
                toggle.TurnOff();
    }
}
