using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public partial class ServerAnimStateData
{
    partial void OnInit(ServerAnimState message) => MoodBubbleType = message.MoodBubbleType;

    /// A bubble is an event: the same one can come twice.
    partial void OnUpdated(ServerAnimState message) => MoodBubbleType = 0;
}
