namespace Core;

/// A listener in its pooled wrapper. The type of the wrapper tells the types of the arguments.
public interface ISignalCallback : IReference
{
    /// The number of arguments.
    int TypeId { get; }

    Delegate? CallbackHandler { get; }
}
