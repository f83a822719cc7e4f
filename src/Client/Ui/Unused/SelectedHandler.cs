/*
 * Reports a selection's previous and new item; either may be null.
 */
namespace Duskroll.Ui.Unused;

public delegate void SelectedHandler<T>(Selection<T> selection, T? previous, T? item) where T : class;
