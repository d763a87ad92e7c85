namespace Veyra.Base.Framework;

/// <summary>Client-side data of one feature, such as the player's bag. It is cleared and reused, never replaced.</summary>
public abstract class StoreData : IData
{
    public virtual void Init() { }

    protected override void OnDispose() => Clear();
}
