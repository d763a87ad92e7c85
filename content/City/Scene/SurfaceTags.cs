namespace City.Scene;

/// What things consist of, for feet, tyres and bullets. The codes stand in TagMapData; without one it is stone.
static class SurfaceTags
{
    internal const string Grass = "\u0083", Sand = "\u0084", Metal = "\u0089", Wood = "\u008c";
}
