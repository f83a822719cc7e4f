/*
 * Plays a second X11 client with its own connection, for tests of the clipboard and of a held
 * mouse button. To offer data, call `Copy`, then poll `FindQuestion` and pass what it finds to
 * `Answer`; to read another program's formats, call `Ask` and poll `IsAnswered`. Nothing runs by
 * itself: events wait in the connection's queue until a test fetches them. `Copy`, `Answer`, `Ask`
 * and `Click` end with `XSync`, so the server has handled their requests when they return.
 */
using System.Runtime.InteropServices;

namespace Duskroll.Desktop.Tests;

/// <summary>Another X11 program that copies, pastes and presses the mouse button. It handles a single kind of event, the clipboard's,
/// whose fields are pointer-sized.</summary>
internal sealed partial class OtherProgram : IDisposable
{
    /// <summary>Library that presses the mouse button.</summary>
    public const string ButtonLibrary = "libXtst.so.6";

    private const string Library = "libX11.so.6";
    private const int SelectionRequest = 30;
    private const int SelectionNotify = 31;
    private const int KindOfAtoms = 4;

    private readonly nint _display = XOpenDisplay(null);
    private readonly nint _window;
    private readonly nint _clipboard;
    private readonly nint _forms;

    public OtherProgram()
    {
        // Never mapped, so it stays invisible: the window only serves as an address for
        // selections.
        _window = XCreateSimpleWindow(_display, XDefaultRootWindow(_display), 0, 0, 1, 1, 0, 0, 0);
        (_clipboard, _forms) = (XInternAtom(_display, "CLIPBOARD", 0), XInternAtom(_display, "TARGETS", 0));
    }

    public void Copy()
    {
        XSetSelectionOwner(_display, _clipboard, _window, 0);
        XSync(_display, 0);
    }

    /// <summary>Returns a pending request for the formats of the copied data, or null.</summary>
    public nint[]? FindQuestion() => FindEvent(SelectionRequest);

    /// <summary>Answers a request: offers text, or delivers it.</summary>
    public void Answer(nint[] question, string text = "")
    {
        // The indexes follow the fields of Xlib's selection request: 5 is the window that asks, 7
        // the wanted format, 8 the property to fill and 9 the time.
        var (asker, form, property, kind) = (question[5], question[7], question[8], XInternAtom(_display, "UTF8_STRING", 0));
        if (form == _forms)
            XChangeProperty(_display, asker, property, KindOfAtoms, 32, 0, [kind], 1);
        else if (form == kind)
            XChangeText(_display, asker, property, kind, 8, 0, text, text.Length);
        else
            property = 0;
        // A property of 0 tells the asker that the format is refused. The notice lacks the
        // request's owner field, so each value sits one slot lower: the time moves from 9 to 8.
        var answer = new nint[24];
        (answer[0], answer[4], answer[5], answer[6], answer[7], answer[8]) =
            (SelectionNotify, asker, _clipboard, form, property, question[9]);
        XSendEvent(_display, asker, 0, 0, answer);
        XSync(_display, 0);
    }

    public void Ask()
    {
        // The reply goes into a property of this program's window that is named like the format.
        // Its content isn't read, only the notice counts.
        XConvertSelection(_display, _clipboard, _forms, _forms, _window, 0);
        XSync(_display, 0);
    }

    /// <summary>True when its own request has been answered.</summary>
    public bool IsAnswered() => FindEvent(SelectionNotify) is { } answer && answer[7] != 0;

    /// <summary>Presses or releases the left mouse button, wherever the pointer is.</summary>
    public void Click(bool down)
    {
        XTestFakeButtonEvent(_display, 1, down ? 1 : 0, 0);
        XSync(_display, 0);
    }

    /// <summary>
    /// Closing the connection destroys the window, so a request that is still open has no asker
    /// left.
    /// </summary>
    public void Dispose() => XCloseDisplay(_display);

    private nint[]? FindEvent(int type)
    {
        // Xlib's event union has 24 slots of this size. The call doesn't wait, and it takes a
        // found event off the queue, so each is returned only once.
        var found = new nint[24];
        return XCheckTypedEvent(_display, type, found) != 0 ? found : null;
    }

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport(Library)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(Library)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(Library)]
    private static partial nint XCreateSimpleWindow(
        nint display, nint parent, int x, int y, uint width, uint height, uint border, nint borderColor, nint color);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyKnown);

    [LibraryImport(Library)]
    private static partial int XSetSelectionOwner(nint display, nint selection, nint owner, nint time);

    [LibraryImport(Library)]
    private static partial int XConvertSelection(nint display, nint selection, nint target, nint property, nint asker, nint time);

    [LibraryImport(Library)]
    private static partial int XChangeProperty(
        nint display, nint window, nint property, nint type, int bits, int mode, [In] nint[] data, int count);

    [LibraryImport(Library, EntryPoint = "XChangeProperty", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int XChangeText(
        nint display, nint window, nint property, nint type, int bits, int mode, string text, int length);

    [LibraryImport(Library)]
    private static partial int XSendEvent(nint display, nint window, int spreads, nint mask, [In] nint[] sent);

    [LibraryImport(Library)]
    private static partial int XCheckTypedEvent(nint display, int type, [Out] nint[] found);

    [LibraryImport(ButtonLibrary)]
    private static partial int XTestFakeButtonEvent(nint display, uint button, int isPressed, nuint delay);

    [LibraryImport(Library)]
    private static partial int XSync(nint display, int discards);
}
