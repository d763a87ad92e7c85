using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// A stack of items in a bag, a shop or a reward, with what the tables say of it. Whose container it is disposes it.
public class Item : IReference
{
    const int Weight = 6059991, QualityId = 6059992, Price = 6059993;

    public int CfgId { get; private set; }

    public int Amount { get; private set; }

    /// Its cell. -1 once it is disposed.
    public int Index { get; private set; } = -1;

    public ItemBase? ItemBase { get; private set; }

    public Config.Item? Cfg { get; private set; }

    /// Its kinds in words.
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

    /// As the tables have it; null when they don't.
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

    /// Without its attributes.
    public Item Clone()
    {
        var clone = this is ItemWeapon ? ReferencePool.Get<ItemWeapon>() : ReferencePool.Get<Item>();
        clone.CloneData(this);
        return clone;
    }

    public void Dispose() => ReferencePool.Release(this);

    public void SetAmount(int amount) => Amount = amount;

    public virtual void SetDurability(int durability) { }

    /// What a counter pays for one: its own price, or that of all of its kind.
    public int GetItemPrice() => AttributeDict.TryGetValue(Price, out var own) ? (int)own.CurrentValue : MuiUtil.GetItemPriceFromTable(CfgId);

    public float GetItemWeight() => (float)(AttributeDict.GetValueOrDefault(Weight)?.CurrentValue ?? 0);

    /// From 1 on; 0 for what has none.
    public int GetItemQuality() => AttributeDict.TryGetValue(QualityId, out var quality) ? Math.Max(1, (int)quality.CurrentValue) : 0;

    /// What isn't listed is gone.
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
