namespace Veyra.Base.Framework;

/// Writes what the server says into its data, and asks the server for changes.
public abstract class StoreOperation<TData> where TData : StoreData
{
    protected TData data { get; private set; } = null!;

    internal void Bind(TData data) => this.data = data;
}
