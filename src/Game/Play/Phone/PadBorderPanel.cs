namespace Veyra.Play.Phone;

/// The pad's background, and the line along its upper edge.
public sealed class PadBorderPanel : UIPanel<PadBorderView>
{
    public override bool GoBack() => false;
}
