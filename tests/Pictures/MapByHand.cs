/*
 * Drives the open map panel with clicks, drags and wheel turns, and compares where the marks are
 * with where the map puts the same place of the world. The constructor creates the managers, loads
 * map 1 and opens the panel; the tests then choose a row of the list. OnPicture gives the expected
 * pixel and Near the tolerance. Managers are reached statically, so what a test sets there can
 * outlive it.
 */
using Engine.Interface;
using Veyra.Config;
using Xunit;

namespace PicturesTests;

/// <summary>The player uses the large map: he chooses places, centres them, and is led to them.</summary>
public sealed class MapByHand : ByHand
{
    static readonly Vector3 hospital = ConfigLoader.StaticLocationMap.Values.First(static place => place.name == "#市立医院").position;

    public MapByHand()
    {
        // The lambdas hold back the second manager until the first is finished; calling both at
        // once would start them together.
        foreach (var manager in new Func<Task>[] { static () => DataManager.CreateInstance(), static () => MapManager.CreateInstance() })
            WaitFor(manager());
        MapManager.ReloadMap(1);
        WaitFor(UIManager.Open<MapPanel>());
        Step(3);
    }

    [Fact]
    public void A_place_chosen_from_the_list_is_centred_and_can_be_the_goal()
    {
        ChooseHospital();
        var sign = Center(Find("Legend_cfgId_5").Find("img-legend")!);
        Assert.Equal(Center(Find("img-crosshair")), sign, Near);
        Assert.Equal(sign, OnPicture(hospital), Near);
        var button = Find("btn-navToGame");
        foreach (var isGoal in new[] { true, false })
        {
            Click(button);
            Step();
            // The first click makes the hospital the goal, the second clears it and puts the
            // position back to its default.
            Assert.Equal((isGoal, isGoal ? hospital : default), (MapManager.HasCustomDestination, MapManager.CustomNavTargetPos));
        }
    }

    [Fact]
    public void Marks_stay_in_place_when_the_map_is_dragged_and_zoomed()
    {
        ChooseHospital();
        var start = Center(Find("img-crosshair"));
        Wheel(start, -4);
        // The picture follows the pointer: from +150 to -50 across and from 0 to 90 down makes
        // (-200, 90). The hospital was centred and the zoom at the centre left it there, so only
        // the drag counts.
        Press(start + new Vector2(150, 0));
        Move(start + new Vector2(100, 60));
        Move(start + new Vector2(-50, 90));
        Release(start + new Vector2(-50, 90));
        Step(2);
        Assert.Equal(start + new Vector2(-200, 90), OnPicture(hospital), Near);
        Assert.Equal(OnPicture(hospital), Center(Find("Legend_cfgId_5").Find("img-legend")!), Near);
        // The card needs some frames to fade out.
        Step(30);
        Assert.Equal(Display.None, Find("gp-detail").Resolved.Display);
    }

    /// <summary>Four jobs begin at the door of the hospital. The map is dragged until they are at the left, below the list.</summary>
    [Fact]
    public void Each_of_several_marks_at_one_place_can_be_clicked_also_below_the_list()
    {
        const int job = 17;
        for (var i = 1ul; i < 5; i++)
            MapManager.LegendControl.AddMissionLegend(i, job, hospital, $"Job {i}");
        Step(2);
        ChooseHospital();
        var middle = Center(Find("img-crosshair"));
        Wheel(middle, 50);
        // Taken once before the loop, because a clicked mark goes to the end of the children and a
        // new call would give another order.
        var signs = Signs();
        Assert.Equal(5, signs.Length);
        for (var i = 0; i < signs.Length; i++)
        {
            // The last choice left the shared place of all five marks in the middle, so dragging
            // from there to the corner brings them to the corner.
            Press(middle);
            Move(middle - new Vector2(100, 0));
            var corner = new Vector2(150, 600);
            Move(corner);
            Release(corner);
            Step(40);
            Click(signs[i]);
            Step(40);
            Assert.Equal(middle, Center(signs[i]), Near);
            // The chosen mark is above all others.
            Assert.Same(signs[i], Signs()[^1]);
        }

        static Element[] Signs() => [.. Find("gp-legend").Children.Where(static mark => mark.Name is "Legend_cfgId_5" or "Legend_cfgId_17")
            .Select(static mark => mark.Find("img-legend")!)];
    }

    [Fact]
    public void No_mark_lies_on_the_arrow_that_closes_the_map()
    {
        const int job = 17;
        MapManager.LegendControl.ClearMissionLegend();
        MapManager.LegendControl.AddMissionLegend(1, job, new Vector3(-300, 0, 100), "Job");
        Step(2);
        var sign = Find("Legend_cfgId_17").Find("img-legend")!;
        foreach (var (goal, visibility) in new[] { (Find("btn-back"), Visibility.Hidden), (Find("img-crosshair"), Visibility.Visible) })
        {
            var middle = Center(Find("img-crosshair"));
            // A drag from the middle to this point moves the sign by goal minus sign, wherever the
            // round before left it.
            var end = middle + Center(goal) - Center(sign);
            Press(middle);
            Move(middle - new Vector2(100, 0));
            Move(end);
            Release(end);
            Step(2);
            Assert.Equal(Center(goal), Center(sign), Near);
            Assert.Equal(visibility, sign.Resolved.Visibility);
        }
    }

    /// <summary>Only the marks of other jobs say that the player is busy. Homes have no card, because teleports aren't offered.</summary>
    [Fact]
    public void During_a_job_its_mark_describes_it_and_no_card_is_empty()
    {
        const int job = 17, own = 1, homes = 2;
        Choose(homes);
        var card = Find("widget-mapStoreDetail").Parent!.Parent!;
        Assert.Equal(Display.Flex, card.Resolved.Display);
        MissionManager.UpdateCurMissionData(own, "", new Veyra.Base.Authored.MissionProperties());
        var text = UIManager.RootView.Find<MLabel>("txt-desc")!;
        foreach (var id in new[] { own, 2 })
        {
            MapManager.LegendControl.ClearMissionLegend();
            // Set 100 units beside the hospital, so that the click doesn't meet the hospital's own
            // mark.
            MapManager.LegendControl.AddMissionLegend((ulong)id, job, hospital + 100 * Vector3.UnitZ, $"Job {id}",
                WorldMissionManager.Busy);
            ChooseHospital();
            // Emptied so that an older text can't be taken for the new one: the condition below
            // gives null until the click has filled the label.
            text.Text = "";
            Click(Find("Legend_cfgId_17").Find("img-legend")!);
            Wait(() => text.Text == "" ? null : text);
            Assert.Equal(id != own, text.Text == LocalizationManager.GetString(WorldMissionManager.Busy));
        }
        Choose(homes);
        Assert.Equal(Display.None, card.Resolved.Display);
        // Ends the job, which the manager would otherwise keep after this test.
        MissionManager.UpdateCurMissionData(0, "", null);
    }

    void ChooseHospital() => Choose(4);

    void Choose(int row)
    {
        Click(UIManager.RootView.Find<MScrollView>("list-legendList")!.content.Children[row]);
        Step(2);
    }

    static Element Find(string name) => UIManager.RootView.Find(name)!;

    /// <summary>
    /// Takes a place of the world to a point of the map picture, then to the root's units, then to
    /// pixels, in which the pointer and Center are measured too.
    /// </summary>
    static Vector2 OnPicture(Vector3 place)
    {
        var picture = Find("img-map");
        var there = MapManager.GetMapPos(place);
        return Vector2.Transform(new Vector2(there.X, there.Y), picture.ToRoot) * picture.Root!.PixelsPerUnit;
    }

    static bool Near(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < 1.5f;
}
