namespace Veyra.Stage.Audio.Emitters;

/// What switches a sound component on, and off again.
public enum TriggerCondition { EnableDisable, TriggerEnterExit, CollisionEnterExit, ManuallyControl }
