/*
 * Shows a track's name and album picture; a click passes the track to MuiPhoneMusicTool.Select,
 * and PhoneMusicPanel compares Piece with the selected track to highlight the row.
 */
using Veyra.Config;

namespace Veyra.Play.Phone.Music;

/// <summary>A track in the list. A click plays it.</summary>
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
