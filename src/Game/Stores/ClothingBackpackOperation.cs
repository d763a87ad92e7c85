/*
 * Replaces the list of owned outfits with the one in each server message, which therefore has to
 * be complete.
 */
using Engine;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

[StandIn("the outfit store, which shows at once what is bought")]
public sealed class ClothingBackpackOperation : StoreOperation<ClothingBackpackData>
{
    public void UpdateFromNetData(ClothingBackpackProto message) => _data.OwnClothing.ReplaceWith(message.OwnedClothingItems);
}
