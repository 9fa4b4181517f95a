/*
 * Checks how the bus repeats, drops and delivers notifications, and when listeners of a component
 * stop hearing them. The tests send through the bus of the fixture and collect what arrives in
 * heard, where the order matters as much as the content.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Xunit;

namespace Tarnwick.Tests.Client.Core;

public sealed class NotificationTests : CoreFixture
{
    readonly List<string> heard = [];

    [Fact]
    public void A_late_listener_gets_the_last_notification_and_repetitions_are_dropped()
    {
        bus.Notify(new RenameNotification("Ada"));
        bus.AddListener(Notification.Type.PROFILE_RENAME, n => heard.Add(((RenameNotification)n).newName));
        bus.AddListener(Notification.Type.PROFILE_RENAME, _ => heard.Add("silent"), ignorePreviousNotifications: true);
        Assert.Equal(["Ada"], heard);

        // An equal notification is dropped for both listeners. With forced it reaches both, in the
        // order in which they were added.
        bus.Notify(new RenameNotification("Ada"));
        Assert.Single(heard);
        bus.Notify(new RenameNotification("Ada"), forced: true);
        Assert.Equal(["Ada", "Ada", "silent"], heard);
    }

    [Fact]
    public void Listeners_can_be_added_and_removed_during_a_notification()
    {
        // Once changes the list while the bus goes through it. Second must not be called in the
        // same round, and the new listener must wait for the next one.
        void Once(Notification _)
        {
            heard.Add("once");
            bus.RemoveListener(Notification.Type.TOWER_TAKEN, Once);
            bus.RemoveListener(Notification.Type.TOWER_TAKEN, Second);
            bus.AddListener(Notification.Type.TOWER_TAKEN, _ => heard.Add("new"), true);
        }
        void Second(Notification _) => heard.Add("second");

        bus.AddListener(Notification.Type.TOWER_TAKEN, Once);
        bus.AddListener(Notification.Type.TOWER_TAKEN, Second);
        bus.Notify(new TowerTakenNotification(), true);
        Assert.Equal(["once"], heard);
        bus.Notify(new TowerTakenNotification(), true);
        Assert.Equal(["once", "new"], heard);
    }

    sealed class Listener(List<string> heard) : Component
    {
        /// <summary>
        /// This listener also gets the notification sent before it existed, and goes on while its
        /// object is inactive. The one in OnEnable gets neither.
        /// </summary>
        protected override void OnStart() => this.ListenFromLast(Hear("living"), Notification.Type.PROFILE_RENAME);

        protected override void OnEnable() => this.ListenWhileEnabled(Hear("seen"), Notification.Type.PROFILE_RENAME);

        Action<Notification> Hear(string who) => n => heard.Add($"{who} {((RenameNotification)n).newName}");
    }

    [Fact]
    public void A_listener_ends_with_its_component()
    {
        bus.Notify(new RenameNotification("Ada"));
        var component = Scenes.Active.Add(new SceneObject("Listener", new Listener(heard))).Need<Listener>();
        // The component has to be listening before Bea is sent, so a frame is played first.
        World.Frame(0.1f);
        bus.Notify(new RenameNotification("Bea"), true);
        component.owner.Active = false;
        bus.Notify(new RenameNotification("Cleo"), true);
        component.owner.Destroy();
        World.Frame(0.1f);
        bus.Notify(new RenameNotification("Dora"), true);
        // For Bea, seen comes before living because OnEnable began to listen before OnStart did.
        // Nobody hears Dora.
        Assert.Equal(["living Ada", "seen Bea", "living Bea", "living Cleo"], heard);
    }
}
