namespace Veyra.Play.Activities;

/// Whoever brings a find learns there what it is.
public sealed class Scales : FSCHandler
{
    public override void OnStartSpecialInteract(PlayerController player) => UIManager.Open<UnlockLootPanel>().Forget();
}
