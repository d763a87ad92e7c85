namespace Veyra.Stage.Audio.Emitters;

/// <summary>Events that activate and deactivate a sound component.</summary>
public enum TriggerCondition { EnableDisable, TriggerEnterExit, CollisionEnterExit, ManuallyControl }
