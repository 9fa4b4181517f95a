/*
 * Checks that reward particles appear only for an active counter of the same item, fly for a while
 * and leave no objects behind; the test steps time with Pass and looks at the children of the
 * layer they are spawned into.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Home;

public sealed class RewardFlightTests : WidgetFixture
{
    [Fact]
    public void Rewards_fly_to_their_counters_and_are_removed()
    {
        var gold = new CurrencyItemData { internalId = 1 };
        var destination = new ParticleForceFieldProvider();
        destination.SetDataId(gold);
        SceneObject layer = new("Layer", new RectTransform()),
            counter = new("Counter", new RectTransform(), destination);
        root.Add(new SceneObject("Screen", new Canvas(), new ParticleMenuCreator()) { layer, counter });
        Pass(0.05f);
        var handful = ParticleToHeader.Handful(
            gold,
            new Sprite
            {
                name = "coin",
                texture = new("coin", 1, 1, null),
                source = new(default, new(1)),
                size = new(1),
            }
        );

        // Gold has the id 1 and the only counter is bound to it, so particles for id 2 find no
        // target and are not made.
        ParticleMenuCreator.CreateParticle(handful.particlesToSpawn, 2, layer, default);
        Assert.Empty(layer.Children);
        ParticleMenuCreator.CreateParticle(handful.particlesToSpawn, 1, layer, new(300, 200, 0));
        Pass(0.5f);
        Assert.True(layer.HasLiveParticles());
        Pass(3);
        Assert.Empty(layer.Children);

        // An inactive counter is no target either, even with the matching id.
        counter.Active = false;
        ParticleMenuCreator.CreateParticle(handful.particlesToSpawn, 1, layer, default);
        Assert.Empty(layer.Children);
    }
}
