namespace Veyra.World.Avatar;

public enum VoiceAge { Young, Middle, Old }
