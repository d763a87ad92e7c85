/*
 * Chooses once per type how entity references are replaced and keeps the result in a static
 * delegate.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Entities;

/// <summary>
/// Calls <see cref="IRemap.Remap"/> of a struct in place, without boxing it. <see cref="Call"/> is null for types that refer to no
/// entities.
/// </summary>
static class Remapping<T> where T : struct
{
    internal delegate void Remapper(ref T value, EntityMap map);

    internal static readonly Remapper? Call = Find();

    static Remapper? Find()
    {
        // The cast is valid only because T is exactly Entity here.
        if (typeof(T) == typeof(Entity))
            return static (ref T value, EntityMap map) => Unsafe.As<T, Entity>(ref value) = map[Unsafe.As<T, Entity>(ref value)];
        if (typeof(IRemap).IsAssignableFrom(typeof(T)))
            return typeof(T).GetInterfaceMap(typeof(IRemap)).TargetMethods[0].CreateDelegate<Remapper>();
        // This runs in a static initializer, so callers get it wrapped in a
        // TypeInitializationException.
        if (NamesEntities(typeof(T)))
            throw new InvalidOperationException($"{typeof(T)} refers to entities, so it must implement {nameof(IRemap)}.");
        return null;
    }

    /// <summary>
    /// Nested structs are searched too: a struct with a LinkedEntity field counts, through that
    /// field's Entity, and needs its own Remap although LinkedEntity has one.
    /// </summary>
    static bool NamesEntities(Type type) => type
        .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
        .Any(field => field.FieldType == typeof(Entity) || field.FieldType == typeof(Entity[])
            || field.FieldType is { IsValueType: true, IsPrimitive: false, IsEnum: false } inner && inner != type && NamesEntities(inner));
}
