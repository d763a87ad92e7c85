/*
 * Names three voice ages; Young is 0, hence an unset field's value.
 */
namespace Veyra.Gameplay.Modules.UI;

public enum VoiceAge { Young, Middle, Old }
