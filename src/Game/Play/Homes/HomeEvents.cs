namespace Veyra.Play.Homes;

public static class HomeEvents
{
    /// <summary>The player has bought or exchanged a home, or moved to another one.</summary>
    public static readonly Event HomesChanged = new("HomesChanged");
}
