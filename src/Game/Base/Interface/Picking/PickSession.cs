namespace Veyra.Base.Interface;

/// The one thing that is being carried.
public sealed class PickSession
{
    public IPickSource? Source { get; private set; }

    /// What the mouse is over.
    public IPickTarget? Target { get; private set; }

    public bool IsPicking => Source != null;

    /// The button that picked it up is still held: letting go can drop it.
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

    /// Dropped where it isn't taken, it goes back.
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
