using Engine.Interface;

namespace Veyra.Base.Interface;

public class MFoldout : Element;
