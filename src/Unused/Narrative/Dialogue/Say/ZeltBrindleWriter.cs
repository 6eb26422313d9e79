/*
 * Leaves the typing to the player component, so its own coroutine only waits for that typewriter
 * to finish. An input while letters appear shows the whole text, and an input after that ends the
 * line.
 */
namespace Fernhallow;

/// <summary>Writer that lets a <see cref="ZeltTarnelBrindlePlayer"/> type the text and handle taps.</summary>
public sealed class ZeltBrindleWriter : Writer
{
    private ZeltTarnelBrindlePlayer _player = null!; // set in OnCreated

    public override void OnNextLineEvent()
    {
        if (_player is { IsTyping: true, TypewriterFinished: true }) SetInput();
        if (_player.IsTyping) NotifyInput();
    }

    protected override IEnumerator<Wait> Type(int from)
    {
        while (!_player.TypewriterFinished) yield return Wait.Frame;
    }

    protected override void OnCreated()
    {
        WritingSpeed = 0;
        _player = Require<ZeltTarnelBrindlePlayer>();
        _player.OnTextShowed += OnTextShowed;
        OnWriterInput += OnTarnelWriterInput;
    }

    protected override void OnDestroyed() => OnWriterInput -= OnTarnelWriterInput;

    private void OnTextShowed() => IsWaitingForInput = true;

    private void OnTarnelWriterInput(Writer writer)
    {
        // Skipping only raises the player's letter count. TypewriterFinished turns true in its
        // next OnFrame, which also ends the wait in Type.
        if (_player.TypewriterFinished) _player.ResetTypewriter();
        else _player.SkipTypewriter();
    }
}
