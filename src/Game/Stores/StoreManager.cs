/*
 * Owns the player's stores and hands each part of a server message to the store it concerns.
 * Screens reach the stores through static properties that read the manager's single instance, so
 * they can be used only while it exists. UserData_Update brings in the server's data, ClearAll
 * empties the stores but keeps them usable, and OnShutdown disposes of them.
 */
using Engine;
using Veyra.Framework.Core;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// What belongs to the player, for all screens: they read a store's data, hear its events and let its operations ask the server.
[StandIn("garages, houses, building, shops, matches and chat, whose stores come with their screens")]
public sealed class StoreManager : BaseManager<StoreManager>
{
    readonly StoreModule<StoreBackpackData, StoreBackpackOperation> _backpack = new();
    readonly StoreModule<StoreTrunkData, StoreTrunkOperation> _trunk = new();
    readonly StoreModule<ContactData, ContactOperation> _contact = new();
    readonly StoreModule<ClothingBackpackData, ClothingBackpackOperation> _clothingBackpack = new();
    readonly StoreModule<StoreVehicleData, StoreVehicleOperation> _vehicle = new();
    readonly StoreModule<StoreSocialData, StoreSocialOperation> _social = new();
    /// <summary>
    /// Plain data without an operation class: it takes its message itself and is not part of All.
    /// </summary>
    readonly SalonStoreUnlockedData _salonStoreUnlocked = new();

    public static StoreModule<StoreBackpackData, StoreBackpackOperation> Backpack => p_instance!._backpack;

    public static StoreModule<StoreTrunkData, StoreTrunkOperation> Trunk => p_instance!._trunk;

    public static StoreModule<ContactData, ContactOperation> Contact => p_instance!._contact;

    public static StoreModule<ClothingBackpackData, ClothingBackpackOperation> ClothingBackpack => p_instance!._clothingBackpack;

    public static StoreModule<StoreVehicleData, StoreVehicleOperation> Vehicle => p_instance!._vehicle;

    /// <summary>
    /// UserData_Update passes nothing to this store, but ClearAll and OnShutdown include it.
    /// </summary>
    public static StoreModule<StoreSocialData, StoreSocialOperation> Social => p_instance!._social;

    public static SalonStoreUnlockedData SalonStoreUnlocked => p_instance!._salonStoreUnlocked;

    /// <summary>
    /// A store that is missing here is passed over by both ClearAll and OnShutdown. Each read
    /// builds a new array.
    /// </summary>
    IStoreModule[] All => [_backpack, _trunk, _clothingBackpack, _vehicle, _contact, _social];

    /// The salon stays.
    public static void ClearAll()
    {
        foreach (var module in p_instance!.All)
            module.Clear();
    }

    /// A part that the message lacks has not changed.
    public static void UserData_Update(UserDataProto message)
    {
        // The bag must come before the wheel: UpdateWheelData searches the bag's lists for cell
        // indexes, and with both parts in one message the reverse order would search the previous
        // bag.
        if (message.BackpackInfo != null)
            Backpack.Op.UpdateFromNetData(message.BackpackInfo);
        if (message.CommonWheel != null)
            Backpack.Op.UpdateWheelData(message.CommonWheel);
        if (message.TrunkBackpackInfo != null)
            Trunk.Op.UpdateFromNetData(message.TrunkBackpackInfo);
        if (message.ContactInfo != null)
            Contact.Op.UpdateFromNetData(message.ContactInfo);
        if (message.ClothingBackpackInfo != null)
            ClothingBackpack.Op.UpdateFromNetData(message.ClothingBackpackInfo);
        if (message.SalonStoreUnlockedInfo != null)
            SalonStoreUnlocked.UpdateFromNetData(message.SalonStoreUnlockedInfo);
        if (message.VehicleInfo != null)
            Vehicle.Op.UpdateFromNetData(message.VehicleInfo);
    }

    protected override void OnShutdown()
    {
        foreach (var module in All)
            module.Dispose();
        // Needs its own call, as the loop over All doesn't reach it; disposing also empties its
        // list of ids.
        _salonStoreUnlocked.Dispose();
    }
}
