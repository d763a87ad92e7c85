/*
 * Replaces the document of an open panel and steps until the new element appears.
 */
using Engine.Assets;

namespace GameTests.Interface;

public class PanelReloadTests : PanelStage
{
    [Fact]
    public void A_saved_document_is_shown_at_once()
    {
        stage.Wait(UIManager.Open<MapPanel>());
        stage.Assets.Add("UI/Group_PC/Test/Map.uxml", "text", "<Layout><Element name='canvas-new'/></Layout>");
        AssetStore.Default.Refresh();
        while (UIManager.RootView.Find("canvas-new") == null)
            stage.Step();
        // The new content takes the place of the old, so the layer still holds one child.
        Assert.Single(UIManager.RootView.Find("Full")!.Children);
    }
}
