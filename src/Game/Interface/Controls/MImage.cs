/*
 * Gives Image a name in this namespace and changes nothing.
 */
using Engine.Interface;

namespace Veyra.Framework.UI;

public class MImage : Image;
