/*
 * Writes a JSON asset for food, drinks, throwables and a fan that players hold. The public path is
 * Add with an output: it goes through the meals, the thrown things and the fan, and passes their
 * sounds and movements to the longer Add, which puts them into one common frame. Anonymous objects
 * carry the differences, and their member names become the JSON keys, so renaming one changes the
 * asset.
 */
using System.Text.Json;

namespace People;

/// <summary>
/// Makes the assets of things that players hold. At rest the palm faces down and the thumb forwards, so upright things are turned in the
/// hand.
/// </summary>
static class HeldThings
{
    /// <summary>
    /// Food and drinks with their movements, sounds and effects. The movement uses the whole upper body; a walking player moves only the
    /// arm.
    /// </summary>
    static readonly (string Name, string Shown, string Move, object Sounds, string Effect, string OwnMove)[] meals =
    [
        ("Lemonade", "柠檬水", "HoldDrink", new
        {
            HoldPointEventName = "Item_Fizz", ChangeEventName = "Item_Clink",
            StartEventName = "Player_Sip", EndFinishEventName = "Item_Crumple",
        }, "", ""),
        ("Coffee", "咖啡", "HoldDrink", new { StartEventName = "Player_Sip", EndFinishEventName = "Item_Crumple" }, "Items/Steam.prefab", ""),
        ("Ice", "冰淇淋", "HoldEat", new { StartEventName = "Player_Bites" }, "", "Items/IceEaten.asset"),
    ];

    internal static void Add(IOutput output)
    {
        // Meals have a start movement only and are used up. Sounds that a meal doesn't name are
        // missing from its JSON rather than null, as with the change sound of coffee.
        foreach (var (name, shown, move, sounds, effect, ownMove) in meals)
            Add(output, name, shown, isUsedUp: true, sounds, effect, new
            {
                StartAnimation = Move(move, "UpperBody", "PlayStartUseHoldSoundEvent", "HoldHideEvent"), ObjectStartAnimation = ownMove,
            });
        AddThrown(output);
        // Unlike the meals, the fan stays after use and needs three movements: opening, a loop and
        // closing. The sounds of opening and closing depend on the events named in the first and
        // the last.
        Add(output, "Fan", "扇子", isUsedUp: false, new { StartEventName = "Item_FanOpen", EndEventName = "Item_FanClose" }, "", new
        {
            IsLoopAnimation = true, StartAnimation = Move("HoldFan_Start", "RightArm", "PlayStartUseHoldSoundEvent"),
            LoopAnimation = Move("HoldFan_Loop", "RightArm"), EndAnimation = Move("HoldFan_End", "RightArm", "PlayEndUseHoldSoundEvent"),
            ObjectStartAnimation = "Items/FanOpen.asset", ObjectEndAnimation = "Items/FanClose.asset",
        });
    }

    static void AddThrown(IOutput output)
    {
        // Thrown things differ only in name. Their movements are an empty object, so the asset has
        // the entry but nothing in it.
        foreach (var (name, shown) in new[] { ("ThrownBottle", "空瓶子"), ("Banger", "响弹"), ("SmokePot", "烟雾弹"), ("FireBottle", "燃烧瓶"),
            ("SignalFlare", "信号弹") })
            Add(output, name, shown, isUsedUp: true, new { ChangeEventName = "Weapon_Take" }, "", new { });
    }

    /// <summary>
    /// The name serves as file name, prefab name and Guid, so it must be unique among the items. A
    /// dictionary is used because "$type" can't be a C# member name. Its values are declared as
    /// objects, so the serializer writes the members of their actual types.
    /// </summary>
    static void Add(IOutput output, string name, string shown, bool isUsedUp, object sounds, string effect, object moves) =>
        output.AddText($"Items/{name}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "Character", ["Guid"] = name, ["characterName"] = "#" + shown, ["unitType"] = "Item",
            ["prefab"] = $"Items/{name}.prefab",
            ["holdItemData"] = new
            {
                BaseInfo = new { PivotName = "weapon_holder", HoldItemPos = new[] { 0, -.045f, .01f }, HoldItemRot = new[] { 90, 0, 0 },
                    CanMove = true, IsDisappear = isUsedUp },
                AnimationInfo = moves, AudioInfo = sounds, EffectInfo = new { EffectPath = effect },
            },
        }), "data");

    /// <summary>
    /// Without events the array is empty and is written as [], not null.
    /// </summary>
    static object Move(string key, string layer, params string[] events) =>
        new { Layer = layer, MoveLayer = "RightArm", Name = PlayerAssets.PathOf("Player", key), Events = events };
}
