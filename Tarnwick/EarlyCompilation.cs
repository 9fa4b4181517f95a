using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Security;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Records;

namespace Tarnwick;

/// Compiles the game's code while the title is shown. Otherwise each screen would delay the frame in which it first opens.
static class EarlyCompilation
{
    const BindingFlags own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// The tables of a module that list the members of other types that it uses, and the generic methods with their types.
    static readonly int[] usedMembers = [0x0A000000, 0x2B000000];

    /// Stands for type parameters. All classes share the same compiled code.
    static readonly Type[] anyClass = [.. Enumerable.Repeat(typeof(object), 4)];

    /// One type of each project that runs in frames, the largest project last.
    static readonly Type[] parts = [typeof(SceneObject), typeof(BattleData), typeof(BattleLib.Battle), typeof(Game)];

    public static void Begin() => Task.Run(Compile);

    static void Compile()
    {
        var used = parts.SelectMany(p => UsedMethods(p.Module)).ToList();
        var collections = used.Select(m => m.DeclaringType!).Where(t => t.IsGenericType && t.IsAssignableTo(typeof(IEnumerable)));
        foreach (var method in used.Concat(collections.Distinct().SelectMany(MethodsOf)))
            PrepareForValues(method);
        foreach (var method in parts.SelectMany(p => p.Assembly.GetTypes()).SelectMany(MethodsOf))
            if (CanPrepare(method))
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
        // Finds the classes of all effects by reflection, which takes a moment.
        RuntimeHelpers.RunClassConstructor(typeof(BattleLib.SkillEffectBuilder).TypeHandle);
    }

    static IEnumerable<MethodBase> MethodsOf(Type type) => type.GetMembers(own).OfType<MethodBase>();

    /// Delegates have methods without a body.
    static bool CanPrepare(MethodBase method) =>
        !method.IsAbstract && !method.ContainsGenericParameters && !method.DeclaringType!.IsSubclassOf(typeof(Delegate));

    /// Generic code of the framework for value types, such as that of Dictionary&lt;CurrencyEnum, …&gt;, cannot be compiled ahead.
    static void PrepareForValues(MethodBase method)
    {
        Type[] types = [.. method.DeclaringType!.GetGenericArguments(), .. method.IsGenericMethod ? method.GetGenericArguments() : []];
        if (!CanPrepare(method) || !types.Any(t => t.IsValueType))
            return;
        // The runtime only compiles a virtual method here if something refers to it.
        if (method.IsVirtual)
            _ = method.MethodHandle.GetFunctionPointer();
        RuntimeHelpers.PrepareMethod(method.MethodHandle, [.. types.Select(t => t.TypeHandle)]);
    }

    static IEnumerable<MethodBase> UsedMethods(Module module)
    {
        foreach (var table in usedMembers)
            for (var row = 1; TryResolve(module, table + row, out var member); row++)
                if (member is MethodBase method)
                    yield return method;
    }

    /// False after the last row of a table. The member is null if its type parameters do not accept each class.
    static bool TryResolve(Module module, int token, out MemberInfo? member)
    {
        member = null;
        try
        {
            member = module.ResolveMember(token, anyClass, anyClass);
        }
        catch (ArgumentOutOfRangeException)
        {
            return false;
        }
        catch (Exception error) when (error is ArgumentException or TypeLoadException or VerificationException) { }
        return true;
    }
}
