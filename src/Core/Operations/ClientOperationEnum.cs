namespace Veyra.Framework.Console;

public enum ClientOperationEnum { OpenUIPanel, CloseUIPanel, ChangeScene, ChangeState }
