namespace Veyra.Base.Interface;

/// Answers for an element with which things are carried around. One that can be picked up is an `IPickSource` too, one
/// that takes things an `IPickTarget`.
public interface IPickInstance
{
    PickItemType PickItemType { get; }

    /// It is found only as one of so many elements from the top; 0 for any depth.
    int MaxCoveredUiCount { get; set; }

    void Dispose();
}
