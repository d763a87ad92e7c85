namespace Engine.Assets;

/// <summary>
/// A value from a data file that can be assigned to any number of objects. Immutable values are shared, others are created anew for each
/// object.
/// </summary>
readonly struct DataValue
{
    readonly object? shared;
    readonly Func<SceneObject[], object?>? make;

    internal DataValue(object? shared) => this.shared = shared;

    internal DataValue(Func<SceneObject[], object?> make) => this.make = make;

    internal bool IsShared => make == null;

    /// <summary>
    /// Returns the value for one instance of a template. <paramref name="objects"/> are the objects of that instance, to which the value
    /// may refer.
    /// </summary>
    internal object? For(SceneObject[] objects) => make == null ? shared : make(objects);
}
