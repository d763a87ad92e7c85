/*
 * Gives typed access to the template's components. Each index must match the component's place in
 * the list, or Part returns null.
 */
namespace RUI;

public sealed class Test2PanelView : UIViewBase
{
    public RDropDown? Choice => Part<RDropDown>(0);

    public RTmpDropDown? OtherChoice => Part<RTmpDropDown>(1);

    public RScrollbar? Bar => Part<RScrollbar>(2);

    public RScrollRect? List => Part<RScrollRect>(3);

    public RText? Said => Part<RText>(4);

    public RRawImage? Picture => Part<RRawImage>(5);
}
