namespace Veyra.Stage.Audio;

/// The channels that the player sets in the settings.
public enum VolumeType { Global, SoundEffect, Background, Dialog, Radio, VoiceChat }

public enum HealthState { LowHealth, NormalHealth }

public enum VoiceAge { Young, Middle, Old }
