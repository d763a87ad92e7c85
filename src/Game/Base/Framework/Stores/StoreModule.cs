namespace Veyra.Base.Framework;

public interface IStoreModule
{
    void Clear();

    void Dispose();
}

/// <summary>Combines the data of a feature with the operations that change it.</summary>
public sealed class StoreModule<TData, TOperation> : IStoreModule where TData : StoreData, new()
    where TOperation : StoreOperation<TData>, new()
{
    public StoreModule()
    {
        Data.Init();
        Op.Bind(Data);
    }

    public TData Data { get; } = IData.Create<TData>();

    public TOperation Op { get; } = new();

    public void Clear() => Data.Clear();

    public void Dispose() => Data.Dispose();
}
