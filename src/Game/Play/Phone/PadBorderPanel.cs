namespace Veyra.Play.Phone;

/// <summary>The background of the tablet and its status bar.</summary>
public sealed class PadBorderPanel : UIPanel<PadBorderView>
{
    public override bool GoBack() => false;
}
