namespace City.Scene;

/// What the ground consists of, for feet and tyres. The codes stand in TagMapData; without one it is stone.
static class SurfaceTags
{
    internal const string Grass = "\u0083", Sand = "\u0084";
}
