/*
 * Keeps one module for each area of the player's data, pairing the data with the operations that
 * change it. The static properties reach the modules through the single p_instance, so the manager
 * must exist before one of them is read. A server message enters through UserData_Update, which
 * hands each part that is present to the operations of its store. ClearAll empties the stores but
 * keeps the modules, while OnShutdown disposes them.
 */
using Veyra.Protocol;

namespace Veyra.Play;

/// <summary>
/// Provides the player's data to all panels. A panel reads the data of a store, listens to its signals, and uses its operations to send
/// requests to the server.
/// </summary>
public sealed class StoreManager : BaseManager<StoreManager>
{
    readonly StoreModule<StoreGarageData, StoreGarageOperation> garage = new();
    readonly StoreModule<StoreBackpackData, StoreBackpackOperation> backpack = new();
    readonly StoreModule<StoreTrunkData, StoreTrunkOperation> trunk = new();
    readonly StoreModule<ContactData, ContactOperation> contact = new();
    readonly StoreModule<StoreShopData, StoreShopOperation> shop = new();
    readonly StoreModule<ClothingBackpackData, ClothingBackpackOperation> clothingBackpack = new();
    readonly StoreModule<StoreVehicleData, StoreVehicleOperation> vehicle = new();
    readonly StoreModule<StoreSocialData, StoreSocialOperation> social = new();
    readonly StoreModule<TextChatData, TextChatOperation> textChat = new();
    readonly StoreModule<StoreMatchInfoData, StoreMatchInfoOperation> matchInfo = new();
    readonly StoreModule<StoreHouseData, StoreHouseOperation> house = new();
    /// <summary>
    /// Plain data without an operation object, so it is no StoreModule and can't be in All.
    /// ClearAll and OnShutdown therefore handle it separately.
    /// </summary>
    readonly SalonStoreUnlockedData salonStoreUnlocked = new();

    public static StoreModule<StoreGarageData, StoreGarageOperation> Garage => p_instance!.garage;

    public static StoreModule<StoreBackpackData, StoreBackpackOperation> Backpack => p_instance!.backpack;

    public static StoreModule<StoreTrunkData, StoreTrunkOperation> Trunk => p_instance!.trunk;

    public static StoreModule<ContactData, ContactOperation> Contact => p_instance!.contact;

    public static StoreModule<StoreShopData, StoreShopOperation> Shop => p_instance!.shop;

    public static StoreModule<ClothingBackpackData, ClothingBackpackOperation> ClothingBackpack => p_instance!.clothingBackpack;

    public static StoreModule<StoreVehicleData, StoreVehicleOperation> Vehicle => p_instance!.vehicle;

    public static StoreModule<StoreSocialData, StoreSocialOperation> Social => p_instance!.social;

    public static StoreModule<TextChatData, TextChatOperation> TextChat => p_instance!.textChat;

    public static StoreModule<StoreMatchInfoData, StoreMatchInfoOperation> MatchInfo => p_instance!.matchInfo;

    public static StoreModule<StoreHouseData, StoreHouseOperation> House => p_instance!.house;

    public static SalonStoreUnlockedData SalonStoreUnlocked => p_instance!.salonStoreUnlocked;

    /// <summary>
    /// ClearAll and OnShutdown reach the modules only through this list. A new module must be added
    /// here too, or it keeps its data after a clear and is not disposed.
    /// </summary>
    IStoreModule[] All => [garage, backpack, trunk, shop, clothingBackpack, vehicle, contact, social, textChat, house, matchInfo];

    public static void ClearAll()
    {
        // The module fields are readonly, so a module that a caller obtained earlier is still the
        // current one after the clear.
        foreach (var module in p_instance!.All)
            module.Clear();
        SalonStoreUnlocked.UnlockedIds.Clear();
    }

    /// <summary>Updates the stores. Parts that are missing in the message haven't changed.</summary>
    public static void UserData_Update(UserDataProto message)
    {
        // Garage, shop, social, text chat and match info have no part here; this method leaves
        // them untouched.
        if (message.BackpackInfo != null)
            Backpack.Op.UpdateFromNetData(message.BackpackInfo);
        // The wheel is a separate part of the message but belongs to the backpack store. Either
        // can arrive alone; if both do, the backpack's contents are applied first.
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
        if (message.ResidenceInfo != null)
            House.Op.UpdateFromNetData(message.ResidenceInfo);
        if (message.VehicleInfo != null)
            Vehicle.Op.UpdateFromNetData(message.VehicleInfo);
    }

    protected override void OnShutdown()
    {
        // Goes through the instance's own fields instead of the static properties, so it doesn't
        // depend on p_instance during the shutdown.
        foreach (var module in All)
            module.Dispose();
        salonStoreUnlocked.Dispose();
    }
}
