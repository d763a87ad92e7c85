/*
 * Kinds of entity, as reported by NetEntity.EntityType.
 */
namespace Veyra.Stage.Entities;

public enum EntityType
{
    Player,

    /// <summary>Another player.</summary>
    Ped,
    Npc,
    Vehicle,
    NetObject,
    ItemPick,
    TriggerArea,
    House,
    /// <summary>
    /// The numbering jumps from House at 7 to 21 and counts on to Building at 27, so a member
    /// inserted in between shifts the values after it.
    /// </summary>
    Tree = 21,
    Shop,
    Window,
    StreetLamp,
    RoadBlock,
    Road,
    Building,
}
