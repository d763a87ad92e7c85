namespace CitySim.Traffic;

/// What a driver sees of the crossroad before him.
public struct CrossingView
{
    /// He is near enough to ask, or may drive on already.
    public bool IsNear, IsConcerned;

    /// Metres to the line.
    public float ToLine;

    /// The car before his at the same line.
    public Entity Ahead;

    /// Who stands where he would have to stop behind the crossroad, and who is on his way across. Only of those who ask.
    public Entity Behind, Inside;
}
