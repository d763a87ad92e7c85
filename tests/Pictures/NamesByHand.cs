/*
 * Offers two things for interaction and checks that only the one whose guid belongs to a loaded
 * Character config shows a hint, under that config's name. The config, the panel and the display
 * rule must be in place before the tips are added.
 */
using Engine.Interface;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

public sealed class NamesByHand : ByHand
{
    const ulong Cup = 7, Riddle = 8;

    [Fact]
    public void An_interaction_hint_shows_the_designers_name_of_the_thing()
    {
        WaitFor(EditorConfigManager.Init());
        WaitFor(EditorConfigManager.LoadConfig<Character>("Coffee"));
        WaitFor(UIManager.Open<InteractionHintPCPanel>());
        ConfigLoader.CommandDisplayInfoMap[1] = new CommandDisplayInfo
            { id = 1, displayInfoType = ConfigEnum.InteractDisplayInfoType.ByUnitTemplate };
        // The thing without a config comes first, so its failure to get a name must not hold up
        // the next one.
        foreach (var (entity, guid) in new[] { (Riddle, "nobody named it"), (Cup, "Coffee") })
        {
            (DataManager.NetObject[entity] = IData.Create<NetObjectData>()).InitData(new SceneObjectUpdate
                { EntityId = entity, EditorInfo = new EditorInfo { EditorGuid = guid } });
            MuiUtil.AddInteractTip(entity, 5, 1, null, null);
        }
        Step(5);
        MuiUtil.SetServerInteractTipDisplay(Riddle, true, 0, 0);
        MuiUtil.SetServerInteractTipDisplay(Cup, true, 0, 0);
        Step();
        // A hint can be in the container and still be hidden, so the resolved style decides, which
        // the step before brings up to date.
        var shown = UIManager.RootView.Find("gp-hintContainer")!.Children.Where(static hint =>
            hint.Find("widget-interactionHint") is { } body && body.Resolved.Display != Display.None);
        Assert.Equal(["Coffee"], shown.Select(static hint => hint.Find<MLabelPro>("txtpro-hintText")!.value));
    }
}
