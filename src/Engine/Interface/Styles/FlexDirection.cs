/*
 * Direction in which children follow each other; Column is the zero value.
 */
namespace Engine.Interface;

public enum FlexDirection { Column, Row, ColumnReverse, RowReverse }
