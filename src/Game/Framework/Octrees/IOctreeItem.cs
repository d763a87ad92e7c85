/*
 * Lets code that sorts items by place ask each position.
 */
using System.Numerics;

namespace Veyra.Framework.Lib;

public interface IOctreeItem
{
    Vector3 GetPosition();
}
