using Veyra.Play.Social;

namespace Veyra.Play.Activities;

/// <summary>A telephone at home, with which the player invites friends.</summary>
public sealed class InteractHomePhone : FSCHandler
{
    public override void OnStartSpecialInteract(PlayerController player) => UIManager.Open<SocialPanel>().Forget();
}
