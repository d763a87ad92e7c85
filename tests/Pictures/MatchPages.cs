using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Play.Matches;

namespace PicturesTests;

/// <summary>Base of sheets that show the pages of matches over the player's HUD.</summary>
public abstract class MatchPages() : GroundPicture(1000, 1000)
{
    readonly List<Picture> pictures = [];

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(160, 0.02f, -150));
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(Task.WhenAll(MuiModelTool.CreateInstance(), TeamManager.CreateInstance(), TouchGoldManager.CreateInstance()));
        ShowAll();
        return Sheet.Of(pictures, 2);
    }

    protected abstract void ShowAll();

    /// <summary>Takes the page's picture a moment after it has opened, and closes it.</summary>
    protected void Shoot(Task opening, PanelEnum panel)
    {
        TestGround.WaitFor(opening);
        TestGround.Hold("", 1.5, Roots.Update);
        pictures.Add(Graphics.Read().Resized(960, 540));
        TestGround.WaitFor(UIManager.Close(panel));
    }
}
