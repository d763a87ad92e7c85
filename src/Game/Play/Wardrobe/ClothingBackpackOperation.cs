/*
 * Replaces the stored clothing IDs with the server's list before sending the event, so listeners
 * already read the new list.
 */
using Veyra.Protocol;

namespace Veyra.Play.Wardrobe;

public sealed class ClothingBackpackOperation : StoreOperation<ClothingBackpackData>
{
    public void UpdateFromNetData(ClothingBackpackProto message)
    {
        data.OwnClothing.ReplaceWith(message.OwnedClothingItems);
        EventManager.SendEvent(WardrobeEvents.OwnClothingChanged);
    }
}
