namespace Veyra.Base.Framework;

/// What the screens know of one side of the player's life, such as his bag. It is emptied, not made anew.
public abstract class StoreData : IData
{
    public virtual void Init() { }

    protected override void OnDispose() => Clear();
}
