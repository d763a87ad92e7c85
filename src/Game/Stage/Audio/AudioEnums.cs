namespace Veyra.Stage.Audio;

/// <summary>Volumes that the player can set in the settings.</summary>
public enum VolumeType { Global, SoundEffect, Background, Dialog, Radio, VoiceChat }

public enum HealthState { LowHealth, NormalHealth }
