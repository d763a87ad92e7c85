/*
 * Displays and controls the playback whose state is kept in MuiPhoneMusicTool. The buttons and
 * rows only call that class; it sends PhoneMusicSwitch, and ShowPiece then reads the selected
 * track and the playing state again. The panel thus also follows a track change that it didn't
 * cause, such as the end of a track.
 */
using Engine.Interface;

namespace Veyra.Play.Phone.Music;

/// <summary>The phone app for music, with all tracks and the playback buttons.</summary>
public sealed class PhoneMusicPanel : UIPanel<PhoneMusicView>
{
    readonly List<PhoneMusicPieceWidget> rows = [];

    protected override async Task OnOpen()
    {
        View.playButton.onClick = static () =>
        {
            if (MuiPhoneMusicTool.IsPlaying)
                MuiPhoneMusicTool.PauseMusic();
            else
                MuiPhoneMusicTool.PlayMusic();
        };
        View.nextButton.onClick = MuiPhoneMusicTool.NextMusic;
        View.lastButton.onClick = MuiPhoneMusicTool.LastMusic;
        // Preloaded so that the loop below can create its rows synchronously, without a wait
        // between them in which the view could go.
        await UIManager.PreloadWidget<PhoneMusicPieceWidget>();
        if (!HasView)
            return;
        foreach (var piece in MuiPhoneMusicTool.Pieces)
            if (UIManager.CreateWidgetSync<PhoneMusicPieceWidget>() is { } row)
            {
                row.SetInfo(piece);
                rows.Add(row);
                View.pieceScrollView.AddElement(row.RootElement!);
            }
        Listen(PhoneEvents.PhoneMusicSwitch, ShowPiece);
        // Shows the initial state, including a change made by the buttons during the preload,
        // before the panel was listening.
        ShowPiece();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(rows);

    void ShowPiece()
    {
        View.pieceLabel.text = MuiPhoneMusicTool.Selected.musicName;
        View.playImage.Style.BackgroundImage = new SignPicture(MuiPhoneMusicTool.IsPlaying ? "pause" : "play");
        foreach (var row in rows)
            row.ToggleSelectedStyle(row.Piece == MuiPhoneMusicTool.Selected);
    }
}
