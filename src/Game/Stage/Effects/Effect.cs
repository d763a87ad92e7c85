namespace Veyra.Stage.Effects;

/// An effect for as long as it serves whoever asked for it. Once it is freed this is none, even if its copy shows something
/// for somebody else by then.
public readonly struct Effect
{
    readonly EffectControl? control;
    readonly int use;

    internal Effect(EffectControl control)
    {
        this.control = control;
        use = control.Use;
    }

    /// Null when there was none, and from its end on.
    public EffectControl? Control => control.Alive() is { } alive && alive.Use == use ? alive : null;
}
