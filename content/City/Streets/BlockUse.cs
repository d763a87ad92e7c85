/*
 * Names the uses of a block, which decide its ground and furnishing.
 */
namespace City.Streets;

enum BlockUse
{
    /// <summary>
    /// The default value, with pavement around grass and paved corners.
    /// </summary>
    Houses,
    Green,
    Park,
    Plaza,
    CarPark,
    Landing,
}
