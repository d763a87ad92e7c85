namespace Veyra.Stage.Effects;

/// <summary>How an effect is rotated if it is given a direction.</summary>
public enum EEffectDirection { None, forward, backward }
