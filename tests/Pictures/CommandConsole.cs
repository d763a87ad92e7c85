/*
 * Opens GameMasterPanel through UIManager as the subject of a game picture.
 */
namespace PicturesTests;

public class CommandConsole : GamePicture
{
    protected override Task Open() => UIManager.Open<GameMasterPanel>();
}
