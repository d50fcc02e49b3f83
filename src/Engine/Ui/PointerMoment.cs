namespace Engine.Ui;

/// <summary>What the pointer has just done to a widget.</summary>
public enum PointerMoment { Enter, Exit, Down, Up, Click, DragBegin, DragEnd }
