namespace Veyra.Gameplay.Modules.UI;

/// Writes what the server says into its data, and asks the server for changes.
public abstract class StoreOperation<TData> where TData : StoreData
{
    protected TData _data { get; private set; } = null!;

    internal void Bind(TData data) => _data = data;
}
