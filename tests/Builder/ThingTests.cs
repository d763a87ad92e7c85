/*
 * Runs ThingRecipe and checks that the asset database it makes lists the model of each kind of
 * thing with looks under the flag of that kind. The test class is itself the recipe's IOutput: Add
 * collects the files by address, Read parses them, and a call to Need or Fault fails the test.
 */
using System.Text.Json;
using City.Interaction;
using Content;

namespace BuilderTests;

public sealed class ThingTests : IOutput
{
    readonly Dictionary<string, byte[]> made = [];

    /// <summary>A thing whose model isn't listed under its flag would be invisible in the game.</summary>
    [Fact]
    public void The_game_finds_the_model_of_each_thing_by_its_flag()
    {
        new ThingRecipe().Make(this);
        var models = Read("Config/AssetConfig/SO_ThingDB.asset").GetProperty("AllAssetData").EnumerateArray().ToDictionary(
            static entry => entry.GetProperty("flag").GetProperty("id").GetInt32(),
            static entry => entry.GetProperty("assetPath").GetString()!);
        var kinds = Read("Config/Data/ThingKinds.json").EnumerateArray().Where(static kind => kind.GetProperty("HasLooks").GetBoolean())
            .ToDictionary(static kind => kind.GetProperty("AssetFlag").GetInt32(),
                static kind => $"Things/{kind.GetProperty("Name")}.prefab");
        Assert.Contains("Things/VendingMachine.prefab", models.Values);
        // Both sides are sorted by flag because sequences are compared in order; a missing, extra
        // or misplaced model fails.
        Assert.Equal(kinds.OrderBy(static kind => kind.Key), models.OrderBy(static model => model.Key));
        Assert.All(models.Values, model => Assert.Contains(model, made.Keys));
    }

    JsonElement Read(string address) => JsonDocument.Parse(made[address]).RootElement;

    /// <summary>
    /// A span can't be kept in a dictionary, so its bytes are copied. A second file at the same
    /// address replaces the first.
    /// </summary>
    void IOutput.Add(string address, string kind, ReadOnlySpan<byte> bytes) => made[address] = bytes.ToArray();

    void IOutput.Need(string address, string path, int line) => Assert.Fail(address);

    void IOutput.Fault(string path, int line, string text) => Assert.Fail(text);
}
