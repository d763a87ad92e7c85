/*
 * Covers the settings menu of the workshop grounds in two halves. The first reads typed text into
 * a settings object and takes it through memory, preferences and a fresh load. The second lets
 * SettingsEditor build rows for an object and sends clicks to them, to see which rows show and
 * which values change.
 */
using CitySim.Workshop;
using CitySim.Workshop.Grounds;
using Engine;
using Engine.Interface;
using Veyra.Play.Workshop;
using Veyra.Play.Workshop.Grounds;

namespace GameTests;

public class GroundMenuTests
{
    [Fact]
    public void Settings_are_saved_and_limited_to_their_range()
    {
        Preferences.Open(Path.GetTempFileName());
        var memory = PlayerMenuSettings.Load();
        var crowd = (CrowdSquareSettings)memory.Make(typeof(CrowdSquareSettings));
        var count = typeof(CrowdSquareSettings).GetProperty(nameof(CrowdSquareSettings.SpawnCount))!;
        var offset = typeof(CrowdSquareSettings).GetProperty(nameof(CrowdSquareSettings.SpawnOffset))!;
        // Numbers out of range are moved to the nearest limit. Text that isn't an int, including
        // one too large for it, leaves the 12 from the third case, so the order of the cases
        // matters.
        foreach (var (text, kept) in new[] { ("-1", 0), ("1000000000", 200_000), ("12", 12), ("12x", 12), ("", 12), ("99999999999", 12) })
        {
            SettingValue.TryRead(crowd, count, text);
            Assert.Equal(kept, crowd.SpawnCount);
        }
        Assert.True(SettingValue.TryRead(crowd, offset, "1.5"));
        Assert.Equal("1.5", SettingValue.Write(crowd, offset));
        // NaN is neither below nor above a limit, so a plain range check would let it through. It
        // counts as read here but ends as 0.5.
        Assert.True(SettingValue.TryRead(crowd, offset, "NaN"));
        Assert.Equal(0.5f, crowd.SpawnOffset);
        // SaveData only hands the values to the memory object, and Save makes them visible to the
        // next Load.
        memory.SaveData(crowd);
        memory.Save();

        memory = PlayerMenuSettings.Load();
        Assert.True(memory.HasConfig(typeof(CrowdSquareSettings)) && !memory.HasConfig(typeof(RoadGridSettings)));
        Assert.Equal(12, ((CrowdSquareSettings)memory.Make(typeof(CrowdSquareSettings))).SpawnCount);
        memory.Reset(typeof(CrowdSquareSettings));
        Assert.Equal(1000, ((CrowdSquareSettings)memory.Make(typeof(CrowdSquareSettings))).SpawnCount);
        // Preferences cut off in the middle must give an empty set of settings, not an exception.
        Preferences.SetString("PlayerMenuSettingsKey", "{ half");
        Assert.Empty(PlayerMenuSettings.Load().Params);
    }

    [Theory]
    [InlineData(RoadSegmentType.DefaultCrossRoad, "Add traffic lights", "Light shift", true)]
    [InlineData(RoadSegmentType.CustomStraightRoad, "One way", "Queue count", false)]
    [InlineData(RoadSegmentType.CustomStraightRoad, "One way", "Backward lane count", true)]
    public void A_setting_is_shown_only_if_the_one_it_depends_on_allows_it(
        RoadSegmentType type, string condition, string setting, bool isShownFirst)
    {
        var place = new Element();
        new SettingsEditor(place).Show(new RoadSegmentCreator { RoadSegmentType = type });
        Assert.Equal(isShownFirst, IsShown());
        Press();
        Assert.Equal(!isShownFirst, IsShown());
        Press();
        Assert.Equal(isShownFirst, IsShown());

        // A row holds its label first and its control second. Single also fails if two rows have
        // the same name.
        Element Row(string name) => place.Children.Single(row => row.Children[0] is Label label && label.Text == name);
        bool IsShown() => Row(setting).Style.Display != Display.None;
        void Press() => ((Button)Row(condition).Children[1]).Send(new ClickEvent());
    }

    [Fact]
    public void A_read_only_setting_is_shown_but_cant_be_changed()
    {
        var place = new Element();
        var bend = new Bend();
        new SettingsEditor(place).Show(bend);
        // The copy keeps the loop valid if a click changes the rows. Both rows hold a button, but
        // only the writable property may flip.
        foreach (var row in place.Children.ToArray())
            ((Button)row.Children[1]).Send(new ClickEvent());
        Assert.Equal((2, false, true), (place.Children.Count, bend.IsMeasured, bend.IsWide));
    }

    sealed class Bend
    {
        [ReadOnlyField]
        public bool IsMeasured { get; set; }

        public bool IsWide { get; set; }
    }
}
