/*
 * Carries one page of calendar events with its paging numbers, which are null when absent; last is
 * false unless set.
 */
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// One page of the calendar.
public sealed class SchedulerSearchResponse : BaseResponse
{
    public ScheduleResponseEvent? events;
}

public sealed class ScheduleResponseEvent
{
    public List<ScheduleEvent>? content;
    public bool last;
    public int? totalPages;
    public int? totalElements;
    public int? number;
    public int? size;
    public int? numberOfElements;
}
