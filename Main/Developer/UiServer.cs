/*
 * Lets a developer switch between servers, with one button for each. The buttons share the static
 * selection, which the default one claims when it starts; a switch needs it, because the previous
 * server is passed on too. A press on a server not yet known to be online only asks for its
 * status, and the answer decides whether the next press selects it or asks again.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Developer;

/// A button for a server. The first press checks whether it is online, the next one selects it.
public sealed class UiServer : Component
{
    static UiServer? selected;

    readonly ServerEnvironment server;

    /// The server with which the game started.
    readonly bool isDefault;
    readonly Label label;
    bool isAlive;

    public UiServer(ServerEnvironment server, bool isDefault)
    {
        this.server = server;
        this.isDefault = isDefault;
        Skin.Button("", Tone.Off, OnSelected, Skin.Middle(279, 58), out label, 24).Add(this);
    }

    protected override void OnStart()
    {
        if (isDefault)
            Select();
        else
            Show("");
    }

    void Show(string state, Color? color = null) =>
        (label.text, label.color) = ($"{server.env}{(isDefault ? " (DEFAULT)" : "")}{state}", color ?? Color.White);

    void Select()
    {
        selected = this;
        Show(" (SELECTED)", Skin.Honey);
    }

    void Unselect() => Show(" (ONLINE)");

    public void OnSelected()
    {
        if (selected == this)
            return;
        if (isAlive)
        {
            // Must come before Select, which overwrites the previous selection.
            ServerListManager.TakeServer(server, selected!.server);
            selected.Unselect();
            // The default server was never checked, so this lets a single press lead back to it.
            selected.isAlive = true;
            Select();
            return;
        }
        NetworkHelper.GetEnvironmentStatus(server, result =>
        {
            isAlive = result.error == null;
            Show(isAlive ? " (ONLINE)" : " (OFFLINE)", isAlive ? null : Skin.Rose);
        });
    }
}
