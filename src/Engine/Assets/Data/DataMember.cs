using System.Collections.Concurrent;
using System.Reflection.Emit;
using System.Reflection;

namespace Engine.Assets;

/// <summary>A field or property that data files can set, including private ones.</summary>
sealed class DataMember
{
    /// <summary>
    /// Number of uses after which the setter is compiled on another thread. Compiling takes longer than a frame, so it only pays off for
    /// members that are set often.
    /// </summary>
    const int UsesBeforeCompiling = 8;

    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<(Type, string), DataMember?> known = new();

    readonly MemberInfo member;
    Action<object, object?>? compiled;
    int uses;

    DataMember(MemberInfo member) => this.member = member;

    internal string Name => member.Name;

    internal Type Type => member is FieldInfo info ? info.FieldType : ((PropertyInfo)member).PropertyType;

    /// <summary>Returns the member, or null if neither the class nor its bases have it.</summary>
    internal static DataMember? Find(Type owner, string name) => known.GetOrAdd((owner, name), static key =>
    {
        for (var type = key.Item1; type != null; type = type.BaseType)
        {
            if (type.GetField(key.Item2, Own) is { IsInitOnly: false } field)
                return new DataMember(field);
            if (type.GetProperty(key.Item2, Own) is { SetMethod: not null } property)
                return new DataMember(property);
        }
        return null;
    });

    /// <summary>
    /// Returns the end of a message that lists the members of a class, such as ", only Size, Speed". It is empty for components, whose
    /// private members can be set as well as their state.
    /// </summary>
    internal static string NamesIn(Type owner) => typeof(Component).IsAssignableFrom(owner) ? "" : ", only "
        + string.Join(", ", owner.GetMembers(BindingFlags.Instance | BindingFlags.Public)
            .Where(static member => member is FieldInfo { IsInitOnly: false } or PropertyInfo { SetMethod.IsPublic: true })
            .Select(static member => member.Name).Order(StringComparer.OrdinalIgnoreCase));

    internal void Set(object target, object? value)
    {
        if (compiled is { } set)
        {
            set(target, value);
            return;
        }
        if (++uses == UsesBeforeCompiling)
            Task.Run(() => compiled = Compile()).Forget();
        if (member is FieldInfo field)
            field.SetValue(target, value);
        else
            ((PropertyInfo)member).SetValue(target, value);
    }

    Action<object, object?> Compile()
    {
        var owner = member.DeclaringType!;
        var method = new DynamicMethod($"Set {owner.Name}.{member.Name}", null, [typeof(object), typeof(object)], owner.Module,
            skipVisibility: true);
        var code = method.GetILGenerator();
        code.Emit(OpCodes.Ldarg_0);
        code.Emit(owner.IsValueType ? OpCodes.Unbox : OpCodes.Castclass, owner);
        code.Emit(OpCodes.Ldarg_1);
        code.Emit(OpCodes.Unbox_Any, Type);
        if (member is FieldInfo field)
            code.Emit(OpCodes.Stfld, field);
        else
            code.Emit(owner.IsValueType ? OpCodes.Call : OpCodes.Callvirt, ((PropertyInfo)member).SetMethod!);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<Action<object, object?>>();
    }
}
