using Veyra.Config;

namespace Veyra.Play.Phone.Music;

/// A piece of music. Pressed, it is played.
public sealed class PhoneMusicPieceWidget : UIWidget<PhoneMusicPieceWidgetView>
{
    internal MusicPlayer? Piece { get; private set; }

    public void SetInfo(MusicPlayer piece)
    {
        Piece = piece;
        View.nameLabel.text = piece.musicName;
        MuiUtil.ShowPicture(View.iconImage, piece.albumIcon).Forget();
        View.pieceButton.onClick = () => MuiPhoneMusicTool.Select(piece);
    }

    public void ToggleSelectedStyle(bool isSelected) => View.pieceButton.SetSelectedClass(isSelected);
}
