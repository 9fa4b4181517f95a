using System.Reflection;
using System.Runtime.CompilerServices;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Records;

namespace Tarnwick;

/// Makes the game's code ready while the player looks at the title. Otherwise each screen would hold up the frame in which it opens for the first time.
static class EarlyCompilation
{
    const BindingFlags own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// One of each project that has a part in the frames, the largest last.
    static readonly Type[] parts = [typeof(SceneObject), typeof(BattleData), typeof(BattleLib.Battle), typeof(Game)];

    public static void Begin() => Task.Run(Compile);

    static void Compile()
    {
        // Delegates have methods without a body.
        foreach (var type in parts.SelectMany(p => p.Assembly.GetTypes()).Where(t => !t.IsSubclassOf(typeof(Delegate))))
        foreach (var method in type.GetMembers(own).OfType<MethodBase>())
            if (!method.IsAbstract && !method.ContainsGenericParameters)
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }
}
