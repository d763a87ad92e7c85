namespace Veyra.Base.Framework;

/// <summary>Writes the server's messages into the data of a feature, and sends requests to the server.</summary>
public abstract class StoreOperation<TData> where TData : StoreData
{
    protected TData data { get; private set; } = null!;

    internal void Bind(TData data) => this.data = data;
}
