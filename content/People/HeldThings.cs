using System.Text.Json;

namespace People;

/// How things lie in a hand. At rest the palm looks down and the thumb ahead, so what shall stand upright leans forward.
static class HeldThings
{
    static readonly (string, string)[] drinks = [("Lemonade", "柠檬水"), ("Coffee", "咖啡"), ("Ice", "冰淇淋")];

    internal static void Add(IOutput output)
    {
        foreach (var (name, shown) in drinks)
            output.AddText($"Items/{name}.asset", JsonSerializer.Serialize(new Dictionary<string, object>
            {
                ["$type"] = "Character", ["Guid"] = name, ["characterName"] = "#" + shown, ["unitType"] = "Item", ["prefab"] = $"Items/{name}.prefab",
                ["holdItemData"] = new
                {
                    BaseInfo = new { PivotName = "weapon_holder", HoldItemPos = new[] { 0, -.045f, .01f }, HoldItemRot = new[] { 90, 0, 0 }, IsDisappear = true },
                    AnimationInfo = new { StartAnimation = new { Name = PlayerAssets.PathOf("Player", "HoldDrink") } },
                    AudioInfo = new { StartEventName = "Body/Sip" },
                    EffectInfo = new { EffectPath = name == "Coffee" ? "Items/Steam.prefab" : "" },
                },
            }), "data");
    }
}
