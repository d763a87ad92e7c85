namespace Core;

/// A small pooled record of the interface's data stores.
public abstract class MuiData : IReference
{
    void IReference.Clear() => OnClear();

    protected abstract void OnClear();
}
