/*
 * Distinguishes three ages of a voice; Young is 0 and therefore the default.
 */
namespace Veyra.Stage.Avatar;

public enum VoiceAge { Young, Middle, Old }
