namespace City.MeshKit;

/// <summary>Levels of detail, the finest first.</summary>
enum Detail
{
    Near,
    Middle,
    Far,
    Last,
}
