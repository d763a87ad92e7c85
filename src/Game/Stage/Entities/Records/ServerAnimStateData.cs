using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class ServerAnimStateData
{
    partial void OnInit(ServerAnimState message) => MoodBubbleType = message.MoodBubbleType;

    /// <summary>Resets the mood bubble after each message, because the same one may be shown again.</summary>
    partial void OnUpdated(ServerAnimState message) => MoodBubbleType = 0;
}
