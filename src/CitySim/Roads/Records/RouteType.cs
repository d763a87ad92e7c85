/*
 * Tells whether buses or trams serve a Route; a zeroed value means Bus.
 */
namespace CitySim.Roads.Records;

public enum RouteType
{
    Bus,
    Tram,
}
