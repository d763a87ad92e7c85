/*
 * Finds two groups and three controls by their position in the components list.
 */
namespace RUI;

public sealed class TestPanelView : UIViewBase
{
    public TestGroup? First => Part<TestGroup>(0);

    public TestGroup? Second => Part<TestGroup>(1);

    public RButton? Button => Part<RButton>(2);

    public RText? Text => Part<RText>(3);

    public RTmp? Lines => Part<RTmp>(4);
}
