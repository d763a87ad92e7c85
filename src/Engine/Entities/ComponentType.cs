using System.Reflection;

namespace Engine.Entities;

/// <summary>Describes a component type for the storage. Each type is registered when it is first used.</summary>
abstract class ComponentType
{
    static readonly List<ComponentType> all = [];

    protected ComponentType(Type type)
    {
        Type = type;
        IsTag = type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).Length == 0;
        IsEnableable = typeof(IEnableable).IsAssignableFrom(type);
        IsShared = typeof(IShared).IsAssignableFrom(type);
        IsCleanup = typeof(ICleanup).IsAssignableFrom(type);
        lock (all)
        {
            Id = all.Count;
            all.Add(this);
        }
    }

    internal int Id { get; }

    internal Type Type { get; }

    internal bool IsTag { get; }

    internal bool IsEnableable { get; }

    internal bool IsShared { get; }

    internal bool IsCleanup { get; }

    /// <summary>True if each row stores a value. Tags and shared components have none.</summary>
    internal bool HasColumn => !IsTag && !IsShared;

    internal abstract Array NewColumn(int rows);

    /// <summary>Moves a value to another row and leaves the old row empty.</summary>
    internal abstract void Move(Array from, int fromRow, Array to, int toRow);

    internal abstract void Copy(Array from, int fromRow, Array to, int toRow);

    internal abstract void Clear(Array column, int row);

    internal abstract void Remap(Array column, int row, EntityMap map);

    internal abstract ISharedValues NewSharedValues();

    /// <summary>Writes the value of one row to a file.</summary>
    internal abstract void Write(BinaryWriter writer, Array column, int row);

    internal abstract void Read(BinaryReader reader, Array column, int row);

    internal static ComponentType Of(Type type) => (ComponentType)typeof(ComponentType)
        .GetMethod(nameof(Of), 1, BindingFlags.Static | BindingFlags.NonPublic, [])!.MakeGenericMethod(type).Invoke(null, null)!;

    internal static ComponentType<T> Of<T>() where T : struct, IComponent => Registered<T>.Type;

    static class Registered<T> where T : struct, IComponent
    {
        internal static readonly ComponentType<T> Type = typeof(T).IsGenericType && typeof(T).GetGenericTypeDefinition() == typeof(Buffer<>)
            ? (ComponentType<T>)Activator.CreateInstance(typeof(BufferType<>).MakeGenericType(typeof(T).GetGenericArguments()), true)!
            : new ComponentType<T>();
    }
}
