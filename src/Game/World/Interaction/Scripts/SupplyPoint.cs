/*
 * Asks the server for supplies when the player interacts, and plays a sound only if the answer is
 * OK.
 */
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>Gives each player its supplies once.</summary>
public sealed class SupplyPoint : FSCHandler
{
    /// <summary>
    /// Missing supply data or player info also counts as not yet used, so the offer stays.
    /// </summary>
    internal override bool IsOffered => Thing?.Data?.SupplyInfoData is not { } used || DataManager.Player?.BaseInfo is not { } own
        || !used.UsedAccountList.Contains(own.Id);

    public override void OnStartSpecialInteract(PlayerController player) => Take().Forget();

    async Task Take()
    {
        var answer = await NetCmd.UseSupplyPoint(new UseSupplyPointReq { SupplyEnityt = Thing?.NetId ?? 0 });
        if (answer.IsOk())
            AudioManager.Play3DAudioAt("Item_Clink", Object);
    }
}
