namespace Core;

/// <summary>A listener in a pooled wrapper, whose type contains the types of the arguments.</summary>
public interface ISignalCallback : IReference
{
    /// <summary>Number of arguments.</summary>
    int TypeId { get; }

    Delegate? CallbackHandler { get; }
}
