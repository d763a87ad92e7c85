using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

public partial class ServerAnimStateData
{
    partial void OnInit(ServerAnimState message) => _moodBubbleType = message.MoodBubbleType;

    /// A bubble is an event: the same one can come twice.
    partial void OnUpdated(ServerAnimState message) => _moodBubbleType = 0;
}
