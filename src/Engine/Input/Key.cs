namespace Engine;

public enum Key
{
    None, Up, Down, Left, Right, W, A, S, D, Escape, Enter, Space, Tab, Backspace, Delete, Home, End, Shift, Control,
    Alt, C, N, R, V, X, Z, One, Two, Three, Four, F11, F12,
}
