namespace Veyra.Base.Interface;

/// <summary>The drag operation in progress, if any.</summary>
public sealed class PickSession
{
    public IPickSource? Source { get; private set; }

    /// <summary>The target under the mouse.</summary>
    public IPickTarget? Target { get; private set; }

    public bool IsPicking => Source != null;

    /// <summary>Whether the mouse button that started the drag is still held, so that releasing it can drop the item.</summary>
    public bool HasMouseUpChance { get; private set; } = true;

    static Vector2 MousePos => MuiUtil.MouseUiPos;

    public bool TryStart(IPickInstance? pickInstance)
    {
        if (IsPicking || pickInstance is not IPickSource source || !source.OnPickStart(MousePos))
            return false;
        Source = source;
        HasMouseUpChance = true;
        return true;
    }

    public void Tick(IPickInstance? pick)
    {
        if (Source is not { } source)
            return;
        source.OnPicking(Target, MousePos);
        var over = pick as IPickTarget;
        if (over != null && over == Target)
        {
            over.OnPickStay(source, MousePos);
            return;
        }
        Target?.OnPickLeave(source, MousePos);
        Target = over;
        over?.OnPickEnter(source, MousePos);
    }

    public void Click(IPickInstance? pick)
    {
        if (Source == null)
            return;
        if (pick == Source)
            Source.OnClickSelf();
        else
            TryEnd(pick as IPickTarget);
    }

    /// <summary>Drops the item on the target. If the target doesn't accept it, the item returns to its source.</summary>
    public bool TryEnd(IPickTarget? target)
    {
        if (Source is not { } source || target?.OnPickDrop(source, MousePos) != true)
        {
            Cancel();
            return false;
        }
        source.OnPickDrop(target, MousePos);
        Source = null;
        Target = null;
        return true;
    }

    public void Cancel()
    {
        var source = Source;
        Source = null;
        Target = null;
        source?.OnPickCancel();
    }

    public void UseMouseUpChance() => HasMouseUpChance = false;
}
