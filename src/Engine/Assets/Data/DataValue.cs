namespace Engine.Assets;

/// A value as a file describes it, ready to be given to any number of objects: one for all where nobody can change it,
/// else a new one each time.
readonly struct DataValue
{
    readonly object? shared;
    readonly Func<SceneObject[], object?>? make;

    internal DataValue(object? shared) => this.shared = shared;

    internal DataValue(Func<SceneObject[], object?> make) => this.make = make;

    internal bool IsShared => make == null;

    /// The objects are those of the template's instance.
    internal object? For(SceneObject[] objects) => make == null ? shared : make(objects);
}
