namespace Veyra.Stage.Effects;

/// How an effect turns when it is bound with a direction.
public enum EEffectDirection { None, forward, backward }
