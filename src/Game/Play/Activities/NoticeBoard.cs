using Veyra.Config;

namespace Veyra.Play.Activities;

/// Tells what the city offers: one board has this notice, the next one another.
public sealed class NoticeBoard : FSCHandler
{
    public override void OnStartSpecialInteract(PlayerController player)
    {
        player.GlobalDataComp.SetBillboardId(1 + (int)((Thing?.NetId ?? 0) % (ulong)Math.Max(ConfigLoader.BillboardMap.Count, 1)));
        UIManager.Open<BillboardPanel>().Forget();
    }
}
