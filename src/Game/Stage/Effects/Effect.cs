namespace Veyra.Stage.Effects;

/// <summary>
/// A reference to a playing effect. It becomes invalid when the effect is freed, even if the pooled object is reused for another one.
/// </summary>
public readonly struct Effect
{
    readonly EffectControl? control;
    readonly int use;

    internal Effect(EffectControl control)
    {
        this.control = control;
        use = control.Use;
    }

    /// <summary>The effect's control, or null if the effect couldn't be created or has ended.</summary>
    public EffectControl? Control => control.Alive() is { } alive && alive.Use == use ? alive : null;
}
