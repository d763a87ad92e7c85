/*
 * Tells bus lines from tram lines in RouteBuilder's routes.
 */
namespace City.Traffic;

enum RouteType
{
    Bus,
    Tram,
}
