/*
 * Finds the group's buttons by position, Cancel before Ok.
 */
namespace RUI;

public sealed class TestGroupView : UIViewBase
{
    public RButton? Cancel => Part<RButton>(0);

    public RButton? Ok => Part<RButton>(1);
}
