/*
 * Plays back a recorded macro, with one state class for each kind of line. The controller holds
 * the words of the current line, the position in the macro, the recorded screen size and the loop
 * counter. A state reads its words, sets Index to the line that comes next and only then lets the
 * controller go on, at once, after a delay or when a gesture ends. ResolutionState has to run
 * before the touch states, because they pass the saved size to ReplayUtils.
 */
namespace Fernhallow;

/// <summary>Gives the screen the aspect ratio with which the macro was recorded.</summary>
public sealed class ResolutionState : IActionState
{
    public void Handle(ReadReplayInputs controller)
    {
        var words = controller.MacroArrayToActions;
        var (width, height) = (ReplayUtils.ParseInt(words[1]), ReplayUtils.ParseInt(words[3]));
        if (width <= 0 || height <= 0) throw new FormatException("The size of the screen must be positive.");
        (controller.WidthSaved, controller.HeightSaved) = (width, height);
        // Compares the aspect ratios by cross-multiplication, which avoids rounding, and in long,
        // which avoids overflow. A macro of 1080 x 1920 on a screen of 540 x 960 gives 1036800 on
        // both sides, so nothing is resized.
        if ((long)width * Screen.Height != (long)height * Screen.Width) Screen.Resize(width, height);
        controller.Index++;
        controller.ReadLineOrLoop();
    }
}

public sealed class WaitState : IActionState
{
    public void Handle(ReadReplayInputs controller)
    {
        // Cuts the time down to whole milliseconds: 1.2345 seconds become 1234 and then 1.234.
        var milliseconds = (int)(ReplayUtils.GetFloatTime(controller.MacroArrayToActions) * 1000);
        controller.Index++;
        controller.ContinueIn(milliseconds / 1000f);
    }
}

public sealed class TapState : IActionState
{
    public void Handle(ReadReplayInputs controller)
    {
        var place = ReplayUtils.GetFirstVector2FromFile(controller.MacroArrayToActions, controller.WidthSaved, controller.HeightSaved);
        controller.Index++;
        controller.virtualTouch.TapAt(0, place, isPressed: true);
        controller.virtualTouch.TapAt(0, place, isPressed: false);
        controller.ReadLineOrLoop();
    }
}

public sealed class SwipeState : IActionState
{
    public void Handle(ReadReplayInputs controller)
    {
        var (words, width, height) = (controller.MacroArrayToActions, controller.WidthSaved, controller.HeightSaved);
        var from = ReplayUtils.GetFirstVector2FromFile(words, width, height);
        var to = ReplayUtils.GetSecondVector2FromFile(words, width, height);
        controller.Index++;
        // The next line is read by the callback, so Index must have moved on before the gesture
        // starts.
        controller.virtualTouch.HoldClickOverSeconds(controller.ReadLineOrLoop, 0, from, to);
    }
}

public sealed class PinchState : IActionState
{
    public void Handle(ReadReplayInputs controller)
    {
        var points = ReplayUtils.GetVector2Pinch(controller.MacroArrayToActions, controller.WidthSaved, controller.HeightSaved);
        controller.Index++;
        controller.virtualTouch.HoldClickOverSeconds(null, 0, points[0], points[1]);
        // Finger 1 moves along with finger 0, and only this call gets the callback; with two
        // callbacks the macro would read on twice.
        controller.virtualTouch.HoldClickOverSeconds(controller.ReadLineOrLoop, 1, points[2], points[3]);
    }
}

/// <summary>Types into the text field that was tapped last.</summary>
public sealed class FieldState : IActionState
{
    public void Handle(ReadReplayInputs controller)
    {
        if (EventSystem.Selected?.Get<InputField>() is { } field)
        {
            // Puts the text together again from all words after the first, and turns each typed
            // backslash and n into a line break.
            var text = string.Join(' ', controller.MacroArrayToActions.Skip(1)).Replace("\\n", "\n");
            field.SelectAll();
            field.Insert(text);
            // In a field with a single line, a line break at the end stands for pressing Enter.
            if (!field.MultiLine && text.EndsWith('\n')) TextEntry.Edit(Key.Enter);
        }
        controller.Index++;
        controller.ReadLineOrLoop();
    }
}

public sealed class WhileState : IActionState
{
    public void Handle(ReadReplayInputs controller)
    {
        controller.FindWhile();
        controller.ReadLineOrLoop();
    }
}

public sealed class EndState : IActionState
{
    public void Handle(ReadReplayInputs controller)
    {
        // LoopTimes counts the jumps still to make: if it is 2 on the first arrival, playback
        // jumps back twice and passes on at the third arrival.
        if (controller.LoopTimes > 0) (controller.Index, controller.LoopTimes) = (controller.SavedLoopIndex, controller.LoopTimes - 1);
        else controller.Index++;
        controller.ReadLineOrLoop();
    }
}
