using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Inventory;

/// <summary>
/// A stack of items in a bag, a shop or a reward, with its data from the tables. The container that holds the item must dispose it.
/// </summary>
public class Item : IReference
{
    public int CfgId { get; private set; }

    public int Amount { get; private set; }

    /// <summary>Cell of the item in its container; -1 after disposal.</summary>
    public int Index { get; private set; } = -1;

    public ItemBase? ItemBase { get; private set; }

    public Config.Item? Cfg { get; private set; }

    /// <summary>Names of the item's types, separated by commas, in the player's language.</summary>
    public string TypeDesc { get; private set; } = "";

    public ConfigEnum.ItemType ItemType { get; private set; }

    public ConfigEnum.ItemQuality Quality { get; protected set; }

    public Dictionary<int, AttributeData> AttributeDict { get; } = [];

    public static Item Create(ItemProto data, int index)
    {
        var item = (ConfigEnum.ItemType)data.ItemType == ConfigEnum.ItemType.Weapon ? ReferencePool.Get<ItemWeapon>()
            : ReferencePool.Get<Item>();
        item.Initialize(data, index);
        return item;
    }

    /// <summary>Creates an item from the tables alone. Returns null if they don't have it.</summary>
    public static Item? CreateTemp(int cfgId, int amount, int index)
    {
        if (!ConfigLoader.ItemMap.ContainsKey(cfgId))
        {
            MLog.Error?.Log(LogModule.Item + "ItemCfg not found: " + cfgId);
            return null;
        }
        var item = ReferencePool.Get<Item>();
        item.Describe(cfgId, amount, index);
        item.ItemType = item.Cfg!.itemType;
        item.Quality = item.Cfg.itemQuality;
        return item;
    }

    public static string GetItemShowTypeDesc(List<ConfigEnum.ShowItemType> itemTypes) => string.Join(", ", itemTypes
        .Select(static type => ConfigLoader.ShowItemTypeDescMap.GetValueOrDefault((int)type)).OfType<ShowItemTypeDesc>()
        .Select(static row => Phrase.Of(row.desc)));

    /// <summary>Returns a copy without the attributes.</summary>
    public Item Clone()
    {
        var clone = this is ItemWeapon ? ReferencePool.Get<ItemWeapon>() : ReferencePool.Get<Item>();
        clone.CloneData(this);
        return clone;
    }

    public void Dispose() => ReferencePool.Release(this);

    public void SetAmount(int amount) => Amount = amount;

    public virtual void SetDurability(int durability) { }

    /// <summary>
    /// Returns what a shop pays for a single item of the stack: the price in the item's attributes, otherwise the one in the table.
    /// </summary>
    public int GetItemPrice() =>
        AttributeDict.TryGetValue(GAS_ATTRIBUTE_ITEM_BASE_PRICE, out var own) ? (int)own.CurrentValue
            : MuiUtil.GetItemPriceFromTable(CfgId);

    public float GetItemWeight() => (float)(AttributeDict.GetValueOrDefault(GAS_ATTRIBUTE_ITEM_BASE_WEIGHT)?.CurrentValue ?? 0);

    /// <summary>Returns the quality, which starts at 1, or 0 if the item has none.</summary>
    public int GetItemQuality() => AttributeDict.TryGetValue(GAS_ATTRIBUTE_ITEM_BASE_QUALITY, out var quality)
        ? Math.Max(1, (int)quality.CurrentValue) : 0;

    /// <summary>Replaces the attributes. Removes those that the list lacks; does nothing if the list is null.</summary>
    public virtual void TryUpdateAttributes(PBList<AttributeProto>? attributes)
    {
        if (attributes == null)
            return;
        foreach (var (key, attribute) in AttributeDict)
            if (!attributes.Has(key, static (one, key) => one.Key == key) && AttributeDict.Remove(key))
                attribute.Dispose();
        for (var i = 0; i < attributes.Count; i++)
        {
            if (!AttributeDict.TryGetValue(attributes[i].Key, out var attribute))
                AttributeDict[attributes[i].Key] = attribute = IData.Create<AttributeData>();
            attribute.UpdateData(attributes[i]);
        }
    }

    void IReference.Clear()
    {
        foreach (var attribute in AttributeDict.Values)
            attribute.Dispose();
        AttributeDict.Clear();
        Index = -1;
        OnDispose();
    }

    protected virtual void OnDispose() { }

    protected virtual void Initialize(ItemProto data, int index)
    {
        Describe(ItemProtoExItemProtoEx.GetItemCfgId(data), ItemProtoExItemProtoEx.GetAmount(data), index);
        if (Cfg == null)
            MLog.Error?.Log(LogModule.Item + "ItemCfg not found: " + CfgId);
        ItemType = (ConfigEnum.ItemType)data.ItemType;
        Quality = default;
        TryUpdateAttributes(ItemProtoExItemProtoEx.GetAttributes(data));
    }

    protected virtual void CloneData(Item source)
    {
        CfgId = source.CfgId;
        Amount = source.Amount;
        Index = source.Index;
        ItemBase = source.ItemBase;
        Cfg = source.Cfg;
        TypeDesc = source.TypeDesc;
        ItemType = source.ItemType;
        Quality = source.Quality;
    }

    void Describe(int cfgId, int amount, int index)
    {
        CfgId = cfgId;
        Amount = amount;
        Index = index;
        ItemBase = ConfigLoader.ItemBaseMap.GetValueOrDefault(cfgId);
        Cfg = ConfigLoader.ItemMap.GetValueOrDefault(cfgId);
        TypeDesc = Cfg == null ? "" : GetItemShowTypeDesc(Cfg.showItemType);
        if (ItemBase == null)
            MLog.Warning?.Log(LogModule.Item + "ItemBase not found: " + cfgId);
    }
}
