/*
 * Lists the operation kinds; their numeric values are saved in files, so append new ones at the
 * end.
 */
namespace Core;

public enum ClientOperationEnum { OpenUIPanel, CloseUIPanel, ChangeScene, ChangeState }
