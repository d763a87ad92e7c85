/*
 * Plays an animation described in JSON on an element and checks its values at two moments. The
 * stage serves the text as an asset, the widget is given the loaded motion, and stepping frames
 * moves the child named card. The steps are counted, so the results depend on the length of a
 * stage's frame.
 */
using Engine.Assets;
using Engine.Interface;
using EngineTests;

namespace GameTests.Interface;

public class MotionTests
{
    const string Motion = """
        { "$type": "UIMotionSO", "duration": 1, "loop": true, "motions": [{
            "target": "card",
            "usePosition": true, "positionX": [[0, 0], [1, 100]], "positionUnit": "Percent",
            "useOpacity": true, "opacity": { "smooth": [[0, 0], [1, 1]] },
            "useColor": true, "color": [[0, "#000000"], [1, "#FFFFFF"]] }] }
        """;

    [Fact]
    public void An_animation_from_a_file_moves_its_element()
    {
        var stage = new InterfaceStage();
        stage.Assets.Add("UI/ShowCard.asset", "data", Motion);
        stage.Wait(MuiTool.CreateInstance());
        var root = stage.Add(new Element(), 0, 0, 500, 500);
        root.Add(new Element { Name = "card" });
        var widget = new CardWidget { RootElement = root };
        // The widget has been given no motion yet, so nothing plays and the answer is 0.
        Assert.Equal(0, widget.TryPlay("ShowCard"));
        widget.InitMotionAsset([AssetStore.Default.LoadNow("UI/ShowCard.asset").Get<UIMotionSO>()!]);
        Assert.Equal(1, widget.TryPlay("ShowCard"));
        for (var i = 0; i < 25; i++)
            stage.Step();
        var style = root.Find("card")!.Style;
        Assert.Equal(50, style.Translate!.Value.X.Value, 0.1);
        Assert.Equal(0.5, style.Opacity!.Value, 0.01);
        Assert.Equal(0.5, style.BackgroundColor!.Value.R, 0.01);
        // The 55 steps in all make 1.1 rounds of the one-second loop, so the position is back at
        // 10 percent.
        for (var i = 0; i < 30; i++)
            stage.Step();
        Assert.Equal(10, style.Translate!.Value.X.Value, 0.1);
    }

    sealed class CardWidget : UIWidget<UIView>;
}
