namespace Core;

/// <summary>A small pooled record for the data stores of the interface.</summary>
public abstract class MuiData : IReference
{
    void IReference.Clear() => OnClear();

    protected abstract void OnClear();
}
