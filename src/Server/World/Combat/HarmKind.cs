/*
 * Causes of harm, by which Hits spares seated players from a Blast.
 */
namespace Veyra.Server.World;

enum HarmKind
{
    Fall, Crash, Fire, Water, Police, Blow, Shot, Blast,
}
