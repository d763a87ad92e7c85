/*
 * VoiceChatManager stores the new value before it sends it, so listeners can read either one.
 */
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Social.Voice;

public static class VoiceEvents
{
    public static readonly Event<VoiceInputMode> SwitchVoiceChatInputMode = new("SwitchVoiceChatInputMode");
    public static readonly Event<VoiceChatChannel> SwitchVoiceChatChannel = new("SwitchVoiceChatChannel");
}
