using System.Reflection;
using System.Runtime.CompilerServices;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Records;

namespace Tarnwick;

/// Compiles the game's code while the title is shown. Otherwise each screen would delay the frame in which it first opens.
static class EarlyCompilation
{
    const BindingFlags own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// One type of each project that runs in frames, the largest project last.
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
