namespace Veyra.Play.Homes;

public static class HomeEvents
{
    /// He has bought or traded in one, or lives in another.
    public static readonly Event HomesChanged = new("HomesChanged");
}
