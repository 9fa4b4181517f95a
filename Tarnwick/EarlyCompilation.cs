using System.Reflection;
using System.Runtime.CompilerServices;
using Tarnwick.Main;

namespace Tarnwick;

/// Compiles the game while the player looks at the title. Otherwise each screen would hold up the frame in which it opens for the first time.
static class EarlyCompilation
{
    const BindingFlags own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    public static void Begin() => Task.Run(Compile);

    static void Compile()
    {
        // Delegates have methods without a body.
        foreach (var type in typeof(Game).Assembly.GetTypes().Where(t => !t.IsSubclassOf(typeof(Delegate))))
        foreach (var method in type.GetMembers(own).OfType<MethodBase>())
            if (!method.IsAbstract && !method.ContainsGenericParameters)
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }
}
