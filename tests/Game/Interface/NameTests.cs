/*
 * Shows a player's name that looks like a text key and checks that the label leaves it alone. A
 * one-widget index and a small layout go into the stage's assets, then the managers start, the
 * widget is preloaded and created, and its label is read.
 */
using EngineTests;
using Veyra.Play.Hud;

namespace GameTests.Interface;

public class NameTests
{
    readonly InterfaceStage stage = new();

    /// <summary>The name of another player may look like the key of a text.</summary>
    [Fact]
    public void A_name_over_a_head_is_never_translated()
    {
        stage.Assets.Add(UIPath.UIInfoPath, "text",
            """[{ "name": "Test", "panels": [], "widgets": [{ "name": "HudRoleNameWidget", "folder": "Hud" }] }]""");
        stage.Assets.Add("UI/Common.css", "text", "");
        stage.Assets.Add("UI/Group_PC/Hud/HudRoleNameWidget.uxml", "text", """
            <Layout>
              <Element name="widget-hudRoleName">
                  <Element name="img-speaking"/><MLabelPro name="txtpro-name"/><MLabelPro name="txtpro-currency"/></Element>
            </Layout>
            """);
        // The layout uses MLabelPro as a tag, so its assembly is registered before the layout
        // loads.
        Engine.Interface.Tags.AddFrom(typeof(MLabelPro).Assembly);
        MLabelPro.GetStringFunc = static key => key == "#Admin" ? "The game's master" : key;
        stage.Wait(EventManager.CreateInstance());
        stage.Wait(UIManager.CreateInstance());
        for (var loading = UIManager.PreloadWidget(WidgetEnum.HudRoleNameWidget); !loading.IsCompleted;)
            stage.Step();
        var widget = UIManager.CreateWidgetSync<HudRoleNameWidget>()!;
        widget.Show(1, "#Admin", default, 0);
        var label = widget.RootElement!.Find<MLabelPro>("txtpro-name")!;
        // A refresh gives the label another chance to look up #Admin, which GetStringFunc would
        // turn into "The game's master".
        label.RefreshText();
        Assert.Equal("#Admin", label.label.Text);
    }
}
