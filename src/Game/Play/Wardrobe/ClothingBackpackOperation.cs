using Veyra.Protocol;

namespace Veyra.Play.Wardrobe;

[StandIn("the outfit store, which shows at once what is bought")]
public sealed class ClothingBackpackOperation : StoreOperation<ClothingBackpackData>
{
    public void UpdateFromNetData(ClothingBackpackProto message) => data.OwnClothing.ReplaceWith(message.OwnedClothingItems);
}
